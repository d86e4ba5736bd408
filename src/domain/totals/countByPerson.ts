import type { TotalsData } from '../records/totals';
import { groupBy } from '../utils/collections';
import { calculateWorkDayTotals, type WorkDayTotalsInput } from './calculateWorkDayTotals';
import { makeDefaultTotalsData, mergePartialTotals } from './merge';

/**
 * The totals of work days alone, in steps: nobody's overtime depends on anybody else's hours, so the count can pause after
 * each person. `pick` leaves out what the caller does not need.
 */
export function* countByPerson(
  { data, ...rules }: Omit<WorkDayTotalsInput, 'dateRange' | 'timeOffCache'>,
  pick = (totals: TotalsData) => totals,
): Generator<void, TotalsData> {
  const totals = makeDefaultTotalsData();
  for (const own of groupBy(data, ({ employeeID }) => employeeID).values()) {
    mergePartialTotals(totals, pick(calculateWorkDayTotals({ ...rules, data: own })));
    yield;
  }
  return totals;
}
