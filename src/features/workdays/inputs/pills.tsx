import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { shadeColor } from '@/domain/company/colors';
import type { WorkDay } from '@/domain/records/workDay';
import { getWorkDayNotesWithContent } from '@/domain/workDays/notes';
import { t } from '@/i18n';

interface PillProps {
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

export function NotesButton({ notes, ...pill }: PillProps & Pick<WorkDay, 'notes'>) {
  const number = getWorkDayNotesWithContent(notes || null).length;
  const count =
    number === 1
      ? t('common:number_notes_added_singular')
      : t('common:number_notes_added', { number: number.toLocaleString() });
  return <CountPill {...pill} label={t('common:add_notes')} count={count} />;
}

interface TaskHistoryButtonProps extends PillProps {
  timerActive: boolean;
  workDay: WorkDay;
}

export function TaskHistoryButton({ timerActive, workDay: { tasks, activeTask }, onPress }: TaskHistoryButtonProps) {
  const number = (tasks?.length ?? 0) + (activeTask ? 1 : 0);
  return (
    <CountPill
      label={t(timerActive ? 'common:view_tasks' : 'common:add_tasks')}
      count={t('work_day_tasks:tasks_added', { number: number.toLocaleString() })}
      onPress={onPress}
      style={styles.ringed}
    />
  );
}

/** One button that looks like a small one with a count beside it. */
const CountPill = ({ label, count, onPress, style }: PillProps & { label: string; count: string }) => (
  <PressSurface
    slop="small"

    onPress={onPress}
    pressedStyle={styles.pressed}
    style={[styles.pill, style]}
  >
    <View style={AppTheme.smallGreyButton}>
      <Text style={[AppTheme.subtitleSmall, styles.label]}>{label}</Text>
    </View>
    <Text numberOfLines={1} style={[AppTheme.textSmallMeta, styles.count]}>
      {count}
    </Text>
  </PressSurface>
);

const styles = StyleSheet.create({
  pill: { ...AppTheme.row, alignSelf: 'flex-start', maxWidth: '100%', borderRadius: 100, backgroundColor: colors.bg },
  ringed: { padding: spacing('xs'), borderWidth: 2, borderColor: shadeColor(colors.highlight, 0.5) },
  pressed: { backgroundColor: colors.highlightFaded },
  label: { color: colors.highlight },
  count: { flexShrink: 1, marginStart: spacing('sm'), marginEnd: spacing('lg') },
});
