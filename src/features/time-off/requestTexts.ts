import { colors } from '@/components/theme/colors';
import { formatTime, localizedMoment } from '@/domain/dates/localizedDates';
import type { DateRange } from '@/domain/records/dateRange';
import type { ApprovalStatus, SpanOfDay, TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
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

export const getPolicyName = (policy: TimeOffPolicy | undefined): string => policy?.name || 'Time off';

/** One day, or the first and the last. */
export function formatDays({ start, end }: DateRange, format: string): string {
  const days = end && end !== start ? [start, end] : [start];
  return days.map((day) => localizedMoment(day).format(format)).join(' - ');
}

/** "Mar 4th - Mar 5th, 09:00am - 01:00pm", with the times as they were picked. */
export function getRequestDatesText({ startDate, endDate, startTime, endTime }: TimeOffRequest): string {
  const [from, to] = [startTime, endTime].map((time) => formatTime(time, 'hh:mma'));
  return formatDays({ start: startDate, end: endDate }, 'MMM Do') + (from ? `, ${from}` : '') + (to ? ` - ${to}` : '');
}
