import { countsDaysBeforeRange } from '@/domain/company/companySwitches';
import { addDays, weekdayOf } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { TotalsData } from '@/domain/records/totals';
import { makeDefaultTotalsData } from '@/domain/totals/merge';
import type { RootState } from '../rootReducer';
import { hasWagesAccess } from './company';
import { findCovering, getLoads } from './followed';
import { getActiveUser, getCompany, getTotals } from './getters';
import {
  selectWorkDayTotalsHash,
  workDayDailyTotals,
  workDayEmployeeTotals,
  workDayJobTotals,
  workDayTotalsCache,
  workDayTotalsCacheLoading,
} from './workDayTotals';

export interface ShownTotals {
  totals: TotalsData;
  loading: boolean;
  /** What they are made of could not be loaded, so the figures would be wrong. */
  failed: boolean;
  showWages: boolean;
}

interface Scope {
  dateRange: DateRange;
  userId?: string | null;
  jobId?: string | null;
}

const NO_TOTALS = makeDefaultTotalsData();

type Outcome = Omit<ShownTotals, 'showWages'>;

/** A person's totals and those of a single day are computed on the device, all others by the server. */
export function selectShownTotals(state: RootState, scope: Scope): ShownTotals {
  const { dateRange, userId } = scope;
  const select = userId ? ofEmployee : dateRange.start === dateRange.end ? ofDay : ofRange;
  const showWages = hasWagesAccess(state) || (Boolean(userId) && userId === getActiveUser(state).id);
  return { ...select(state, scope), showWages };
}

/** The days before a day on which its overtime depends. */
export function getEarlierWeekDays(day: string, company: Company): string[] {
  const length = countsDaysBeforeRange(company) ? weekdayOf(day) : 0;
  return Array.from({ length }, (_, index) => addDays(day, -1 - index));
}

function ofEmployee(state: RootState, { dateRange, userId }: Scope): Outcome {
  const lists = findCovering(state.workDays.employeeListState.get(userId ?? ''), dateRange);
  const isLoaded = lists.some(({ valid }) => valid);
  const failed = !isLoaded && (lists.some(({ error }) => error) || !state.network.connected);
  // A neighbouring range may have left a few of the days in the store.
  if (!isLoaded) return { totals: NO_TOTALS, loading: !failed, failed };
  return findMissingPay(state, dateRange, userId) ?? known(workDayEmployeeTotals(state, { dateRange, userId }));
}

function ofDay(state: RootState, scope: Scope): Outcome {
  const { dateRange, jobId } = scope;
  const lists = jobId ? state.workDays.jobListState.get(jobId) : state.workDays.dailyListState;
  const days = [dateRange.start, ...getEarlierWeekDays(dateRange.start, getCompany(state))];
  const missing = days.map((day) => lists?.get(day)).filter((list) => !list?.valid);
  const failed = missing.some((list) => list?.error || !state.network.connected);
  // Not computed anew for each day that arrives.
  if (missing.length > 0) return { totals: NO_TOTALS, loading: !failed, failed };
  if (jobId) return known(workDayJobTotals(state, scope));
  return findMissingPay(state, dateRange) ?? known(workDayDailyTotals(state, scope));
}

const known = (totals: TotalsData): Outcome => ({ totals, loading: false, failed: false });

/** Pay for holidays and leave would come on top of figures that already show. Offline these are all that there is. */
function findMissingPay(state: RootState, dateRange: DateRange, userId?: string | null): Outcome | undefined {
  const loads = [
    getLoads(state, { ...dateRange, records: 'holidays' }),
    getLoads(state, { ...dateRange, records: 'leave', userId }),
  ];
  const missing = loads.filter((lists) => !lists.some(({ valid }) => valid));
  if (missing.length === 0 || !state.network.connected) return undefined;
  const failed = missing.flat().some(({ error }) => error);
  return { totals: NO_TOTALS, loading: !failed, failed };
}

function ofRange(state: RootState, scope: Scope): Outcome {
  const hash = selectWorkDayTotalsHash(state, scope);
  const failed = state.workDayTotals.failed.has(hash);
  const loading = !failed && (workDayTotalsCacheLoading(state, scope) || !getTotals(state).has(hash));
  return { totals: workDayTotalsCache(state, scope), loading, failed };
}
