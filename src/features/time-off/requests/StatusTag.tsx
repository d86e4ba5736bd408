import { StyleSheet } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { shadeColor } from '@/domain/company/colors';
import type { ApprovalStatus } from '@/domain/records/timeOff';
import { t } from '@/i18n';
import { getTimeOffRequestStatusColor, getTimeOffRequestStatusText } from '../requestTexts';

export function StatusTag({ status }: { status: ApprovalStatus | null }) {
  const color = getTimeOffRequestStatusColor(status);
  return (
    <Text
      style={[styles.tag, { color, borderColor: shadeColor(color, 0.4), backgroundColor: shadeColor(color, 0.06) }]}
    >
      {getTimeOffRequestStatusText(t, status)}
    </Text>
  );
}

const styles = StyleSheet.create({
  tag: {
    ...AppTheme.subtitleSmall,
    ...AppTheme.centerText,
    minWidth: 60,
    overflow: 'hidden',
    paddingHorizontal: spacing('sm'),
    paddingVertical: spacing('xxs'),
    borderWidth: 1,
    borderRadius: 6,
  },
});
