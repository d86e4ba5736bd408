import { isDayPaid } from '@/domain/recordedDates/dayChecks';
import { filterWorkDaysByRoleId } from '@/domain/company/people';
import { compareWorkDays } from '@/domain/recordedDates/compareWorkDays';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import { buildWorkDaySections, type WorkDaySection } from '@/domain/workDays/sections';
import { sameItems } from '../keepIdentity';
import type { RootState } from '../rootReducer';
import type { WorkDayLists } from '../slices/workDays/state';
import { getCompany, getEmployees, getSelectedRoleId, getWorkDaysDailyCache } from './getters';
import { getHolidayDate } from './holidays';
import { createKeyedSelector, FEW_RESULTS } from './memo';
import { dateMemoization, emptyArray } from './memoKeys';
import {
  getDate,
  getJobId,
  getUserId,
  getWorkDaysEmployeeCache,
  getWorkDaysJobCache,
  type SelectorProps,
} from './props';

/** The work days of the company, of an employee or of a job, by day. */
type ReadWorkDays = (state: RootState, props: SelectorProps) => WorkDayLists | undefined;

/** A day's list in the order in which it shows. */
export const workDaysDaily = createDaySelector(getWorkDaysDailyCache, getSelectedRoleId, FEW_RESULTS);
export const workDaysJob = createDaySelector(getWorkDaysJobCache, getSelectedRoleId);
export const workDaysEmployee = createDaySelector(getWorkDaysEmployeeCache, () => null);

function createDaySelector(
  readWorkDays: ReadWorkDays,
  readRoleId: (state: RootState) => string | null,
  maxResults?: number,
) {
  return createKeyedSelector(
    dateMemoization,
    [
      (state: RootState, props: SelectorProps) => readWorkDays(state, props)?.get(getDate(state, props) ?? ''),
      getCompany,
      getEmployees,
      readRoleId,
    ],
    (workDays, company, employees, roleId): WorkDay[] => {
      if (!workDays) return emptyArray;
      return filterWorkDaysByRoleId(company, employees, workDays, roleId).sort((a, b) =>
        compareWorkDays(company, employees, a, b),
      );
    },
    sameItems,
    maxResults,
  );
}

/** Whether the user's work and holiday pay of the day is paid. */
export function singleDatePaid(state: RootState, props: SelectorProps): boolean {
  return isDayPaid(workDaysEmployee(state, props), getHolidayDate(state, props), getUserId(state, props));
}

// Everything that is loaded of a job

export const workDaysJobFullHistory = createKeyedSelector(jobKey, [getWorkDaysJobCache], (workDays): WorkDay[] =>
  workDays ? [...workDays.values()].flat() : emptyArray,
);

export const getJobDateRange = createKeyedSelector(jobKey, [getWorkDaysJobCache], (workDays): DateRange | undefined => {
  const days = [...(workDays?.keys() ?? [])].sort();
  const [start, end] = [days[0], days.at(-1)];
  return start && end ? { start, end } : undefined;
});

export const workDaysJobSections = createKeyedSelector(
  jobKey,
  [workDaysJobFullHistory, getCompany, getEmployees, getSelectedRoleId],
  (workDays, company, employees, roleId) =>
    buildWorkDaySections(
      filterWorkDaysByRoleId(company, employees, workDays, roleId).sort((a, b) =>
        compareWorkDays(company, employees, a, b),
      ),
    ),
);

function jobKey(state: RootState, props: SelectorProps): string {
  return getJobId(state, props) ?? '';
}

// A given list

const refreshedWorkDays = createKeyedSelector(
  () => '',
  [(_: RootState, { workDays }: SelectorProps) => workDays, getWorkDaysDailyCache],
  (workDays, cache): WorkDay[] => workDays?.map((workDay) => refresh(workDay, cache)) ?? emptyArray,
  sameItems,
);

export const mapWorkDaysSections = createKeyedSelector(
  () => '',
  [refreshedWorkDays, getCompany, getEmployees],
  (workDays, company, employees): WorkDaySection[] =>
    workDays.length === 0
      ? emptyArray
      : buildWorkDaySections([...workDays].sort((a, b) => compareWorkDays(company, employees, a, b))),
);

/** The copy of the cache unless the given one is newer. */
function refresh(workDay: WorkDay, cache: WorkDayLists): WorkDay {
  const cached = cache.get(workDay.queryDate)?.find(({ id }) => id === workDay.id);
  if (!cached) return workDay;
  const isNewer = !workDay.updatedAt || (cached.updatedAt ?? 0) >= workDay.updatedAt;
  return isNewer ? cached : workDay;
}
