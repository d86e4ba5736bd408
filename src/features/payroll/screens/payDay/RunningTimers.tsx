import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { useSheet } from '@/components/hooks/useSheet';
import { AppTheme, spacing } from '@/components/theme';
import type { WorkDay } from '@/domain/records/workDay';
import { buildWorkDaySections } from '@/domain/workDays/sections';
import { WorkDaysSectionList } from '@/features/timesheets/views';
import { WorkDayModal } from '@/features/workdays/views';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';

/** The card of the work days that stand in the way of a payment. Its editor outlives the last of them. */
export function RunningTimers({ workDays }: { workDays: WorkDay[] }) {
  const editor = useSheet<WorkDay>();
  const navigation = useAppNavigation();
  return (
    <>
      {workDays.length > 0 && (
        <View style={[AppTheme.card, styles.card]}>
          <View style={[AppTheme.section, styles.texts]}>
            <Text role="heading" aria-level={2} style={AppTheme.titleLarge}>
              {t('work_day:active_timers')}
            </Text>
            <Text style={AppTheme.textMeta}>{t('work_day:active_timers_cancel_message')}</Text>
          </View>
          <WorkDaysSectionList
            workDays={buildWorkDaySections(workDays)}
            onWorkDayPress={editor.open}
            onJobPress={({ id }) => navigation.navigate('job-details', { jobId: id })}
          />
        </View>
      )}
      <WorkDayModal {...editor.modal} workDay={editor.subject} />
    </>
  );
}

const styles = StyleSheet.create({
  card: { maxHeight: '100%', overflow: 'hidden' },
  texts: { gap: spacing('xs') },
});
