import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import { buildWorkDayTotalsCacheHash } from '@/domain/totals/cacheHash';
import { calculateWorkDayTotals } from '@/domain/totals/calculateWorkDayTotals';
import { makeDefaultTotalsData } from '@/domain/totals/merge';
import type { RootState } from '../rootReducer';
import {
  getCompany,
  getEmployees,
  getHolidayCache,
  getSelectedRoleId,
  getTotals,
  getTotalsLoading,
  getWorkDayTasksCache,
} from './getters';
import { createKeyedSelector, FEW_RESULTS } from './memo';
import { dateRangeMemoization } from './memoKeys';
import { getDateRangeEnd, getDateRangeStart, getJobId, getUserId, type SelectorProps } from './props';
import { selectTimeOffRequestsByDate, selectTimeOffRequestsByUserByDate } from './timeOff';
import {
  workDaysDailyDateRange,
  workDaysDailyStartOfWeek,
  workDaysEmployeeDateRange,
  workDaysEmployeeStartOfWeek,
  workDaysJobDateRange,
  workDaysJobStartOfWeek,
} from './workDayRanges';

const emptyTotals = makeDefaultTotalsData();

// Totals of a range computed on the device; with a user, that user's part

export const workDayDailyTotals = createTotalsSelector(
  workDaysDailyDateRange,
  workDaysDailyStartOfWeek,
  selectTimeOffRequestsByDate,
  FEW_RESULTS,
);
export const workDayJobTotals = createTotalsSelector(
  workDaysJobDateRange,
  workDaysJobStartOfWeek,
  selectTimeOffRequestsByDate,
);
export const workDayEmployeeTotals = createTotalsSelector(
  workDaysEmployeeDateRange,
  workDaysEmployeeStartOfWeek,
  selectTimeOffRequestsByUserByDate,
);

type Read<T> = (state: RootState, props: SelectorProps) => T;

interface TotalsProps extends SelectorProps {
  roleId: string | null;
}

function createTotalsSelector(
  readWorkDays: Read<WorkDay[]>,
  readStartOfWeek: Read<WorkDay[]>,
  readTimeOff: Read<Readonly<Record<string, TimeOffRequest[]>>>,
  maxResults?: number,
): Read<TotalsData> {
  const ofEverybody = createKeyedSelector(
    (state: RootState, props: TotalsProps) => `${dateRangeMemoization(state, props)}-${props.roleId}`,
    [
      readWorkDays,
      readStartOfWeek,
      getCompany,
      getEmployees,
      getHolidayCache,
      getWorkDayTasksCache,
      readTimeOff,
      getDateRangeStart,
      getDateRangeEnd,
      (_, { roleId }) => roleId,
      getJobId,
    ],
    (
      data,
      startOfWeekData,
      company,
      employees,
      holidayCache,
      workDayTasksCache,
      timeOffCache,
      start,
      end,
      roleId,
      jobId,
    ) =>
      calculateWorkDayTotals({
        data,
        startOfWeekData,
        company,
        employees,
        holidayCache,
        workDayTasksCache,
        timeOffCache,
        dateRange: start && end ? { start, end } : null,
        roleId,
        excludeStatPay: Boolean(jobId),
      }),
    undefined,
    maxResults,
  );

  return (state, props) => {
    const { userId } = props;
    // The company's and a job's totals are computed once for all their people.
    const isOfUser = readWorkDays === workDaysEmployeeDateRange;
    const roleId = userId ? null : getSelectedRoleId(state);
    const totals = ofEverybody(state, { ...props, roleId, userId: isOfUser ? userId : null });
    return userId ? (totals.employeeTotals?.[userId] ?? emptyTotals) : totals;
  };
}

// Totals of a range computed by the server

/** What the totals of a screen's range cover. They are asked for with the same scope as they are read with. */
export const selectWorkDayTotalsScope = createKeyedSelector(
  dateRangeMemoization,
  [getDateRangeStart, getDateRangeEnd, getSelectedRoleId, getJobId, getUserId],
  (start = '', end = '', role = null, job = null, employee = null) => ({ start, end, role, job, employee }),
);

export function workDayTotalsCache(state: RootState, props: SelectorProps): TotalsData {
  const totals = getTotals(state).get(selectWorkDayTotalsHash(state, props));
  const { userId } = props;
  return (userId ? totals?.employeeTotals?.[userId] : totals) ?? emptyTotals;
}

export function workDayTotalsCacheLoading(state: RootState, props: SelectorProps): boolean {
  return getTotalsLoading(state).includes(selectWorkDayTotalsHash(state, props));
}

export function selectWorkDayTotalsHash(state: RootState, props: SelectorProps): string {
  return buildWorkDayTotalsCacheHash({ companyPin: getCompany(state).pin, ...selectWorkDayTotalsScope(state, props) });
}
