import { weakMapMemoize } from 'reselect';
import type { EmployeesById } from '@/domain/company/people';
import { recordHasJobId, recordHasRoleId, recordHasTimeOff, recordHasUserId } from '@/domain/recordedDates/dayChecks';
import { formatDateRange } from '@/domain/utils/format';
import { numberOfRecordedSchedules, numberOfRecordedWorkDays } from '@/domain/recordedDates/counts';
import type { Company } from '@/domain/records/company';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { RootState } from '../rootReducer';
import { getCompany, getEmployees, getRecordedDates, getRecordedDatesLoading, getSelectedRoleId } from './getters';
import { getDateRange, getFormattedDate, getJobId, getUserId, type SelectorProps } from './props';

/** Whether the records of the shown range are loading. */
export function recordedDatesLoading(state: RootState, props: SelectorProps): boolean {
  const range = getDateRange(state, props);
  return range?.start && range.end ? getRecordedDatesLoading(state) === formatDateRange(range) : false;
}

export function recordedSingleDateWithoutRole(state: RootState, props: SelectorProps): RecordedDate | undefined {
  return getRecordedDates(state).get(getFormattedDate(state, props) ?? '');
}

/** The day's record when it holds something that the screen shows. */
export const recordedSingleDate = createRecordSelector((employees, company, record, userId, jobId, roleId) => {
  if (jobId && !recordHasJobId(record, jobId) && !recordHasTimeOff(record, userId)) return undefined;
  if (userId) return recordHasUserId(record, userId) ? record : undefined;
  return !roleId || recordHasRoleId(record, company, employees, roleId) ? record : undefined;
});

export const numberOfSchedules = createRecordSelector(numberOfRecordedSchedules);
export const numberOfWorkDays = createRecordSelector(numberOfRecordedWorkDays);

type Id = string | null | undefined;

/** A result lives as long as its record: a memo by day would hold the records that the store has forgotten. */
function createRecordSelector<Result>(
  compute: (
    employees: EmployeesById,
    company: Company,
    record: RecordedDate | undefined,
    userId: Id,
    jobId: Id,
    roleId: Id,
  ) => Result,
) {
  const memoized = weakMapMemoize(compute);
  return (state: RootState, props: SelectorProps): Result =>
    memoized(
      getEmployees(state),
      getCompany(state),
      recordedSingleDateWithoutRole(state, props),
      getUserId(state, props),
      getJobId(state, props),
      getSelectedRoleId(state),
    );
}
