import { shallowEqual } from 'react-redux';
import type { DateRange } from '@/domain/records/dateRange';
import { useAppSelector } from '@/store/hooks';
import { selectShownTotals, type ShownTotals } from '@/store/selectors';

export interface TotalsScope {
  dateRange: DateRange;
  userId?: string | null;
  jobId?: string | null;
}

/** The totals of the company, a job or a person, and whether they can be shown yet. */
export function useTotals(scope: TotalsScope): ShownTotals {
  return useAppSelector((state) => selectShownTotals(state, scope), shallowEqual);
}
