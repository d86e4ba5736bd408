import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AppPressable } from '@/components/surfaces/AppPressable';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { Job } from '@/domain/records/job';
import { t } from '@/i18n';

/** Where the name ends in a wide row; the list's header keeps to it. */
export const NAME_COLUMN_WIDTH = 360;

interface JobListItemProps {
  job: Job;
  onPress: (job: Job) => void;
  onEdit?: (job: Job) => void;
  /** The description stands beside the name. */
  wide?: boolean;
}

export const JobListItem = memo(function JobListItem({ job, onPress, onEdit, wide }: JobListItemProps) {
  return (
    <AppPressable
      accessibilityLabel={job.name}
      onPress={() => onPress(job)}
      style={[AppTheme.listItem, AppTheme.borderLightBottom, styles.row, wide && styles.wideRow]}
    >
      <View style={[AppTheme.flex, wide ? styles.beside : styles.below]}>
        <Text numberOfLines={1} style={[AppTheme.subtitleMedium, wide && styles.name]}>
          {job.name}
        </Text>
        {!!job.description && (
          <Text numberOfLines={2} style={[AppTheme.textMeta, wide && AppTheme.flex]}>
            {job.description}
          </Text>
        )}
      </View>
      {onEdit && <ButtonSmall lightStyle slop="large" label={t('common:edit')} onPress={() => onEdit(job)} />}
    </AppPressable>
  );
});

const styles = StyleSheet.create({
  row: { minHeight: 72, gap: spacing('md'), paddingVertical: spacing('sm') },
  wideRow: { minHeight: 64 },
  below: { gap: spacing('xxs') },
  beside: { ...AppTheme.row, gap: spacing('xl') },
  name: { width: NAME_COLUMN_WIDTH, maxWidth: '50%' },
});
