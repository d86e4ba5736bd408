import { DateRangeModes, WorkDayTotalFilters } from '@/domain/constants';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { DateRange } from '@/domain/records/dateRange';

export function getPeriodTitle(range?: DateRange | null, mode?: DateRangeModes, filter?: WorkDayTotalFilters): string {
  if (!range) return '';
  const [start, end] = [localizedMoment(range.start), localizedMoment(range.end)];
  if (filter === WorkDayTotalFilters.day) return start.locale('en').format('ll');
  if (mode !== DateRangeModes.payPeriod) return start.format('MMMM');
  return `${start.format(start.year() === end.year() ? 'MMM D' : 'll')} - ${end.format('ll')}`;
}
