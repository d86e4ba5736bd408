import { colors } from '@/components/theme/colors';
import type { ApprovalStatus, SpanOfDay } from '@/domain/records/timeOff';
import type { Translate } from '@/domain/platform/translate';

export function getSpanOfDayText(
  spanOfDay: SpanOfDay | null,
  t: Translate<'timeOff:3/4' | 'timeOff:1/2' | 'timeOff:1/4' | 'common:full_day'>,
): string {
  return spanOfDay && spanOfDay !== 'full' ? t(`timeOff:${spanOfDay}`) : t('common:full_day');
}

export function getTimeOffRequestStatusText(
  t: Translate<'common:approved' | 'common:denied' | 'common:pending'>,
  status: ApprovalStatus | null,
): string {
  return t(`common:${status ?? 'pending'}`);
}

export function getTimeOffRequestStatusColor(status: ApprovalStatus | null): string {
  if (status === 'approved') return colors.green;
  return status === 'denied' ? colors.red : colors.timeOffColor;
}
