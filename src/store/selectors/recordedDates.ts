import { recordHasJobId, recordHasRoleId, recordHasTimeOff, recordHasUserId } from '@/domain/recordedDates/dayChecks';
import { formatDateRange } from '@/domain/utils/format';
import { numberOfRecordedSchedules, numberOfRecordedWorkDays } from '@/domain/recordedDates/counts';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { RootState } from '../rootReducer';
import { getCompany, getEmployees, getRecordedDates, getRecordedDatesLoading, getSelectedRoleId } from './getters';
import { createKeyedSelector } from './memo';
import { formattedDateMemoization } from './memoKeys';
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
export const recordedSingleDate = createKeyedSelector(
  formattedDateMemoization,
  [recordedSingleDateWithoutRole, getCompany, getEmployees, getSelectedRoleId, getUserId, getJobId],
  (record, company, employees, roleId, userId, jobId) => {
    if (jobId && !recordHasJobId(record, jobId) && !recordHasTimeOff(record, userId)) return undefined;
    if (userId) return recordHasUserId(record, userId) ? record : undefined;
    return !roleId || recordHasRoleId(record, company, employees, roleId) ? record : undefined;
  },
);

export const numberOfSchedules = createKeyedSelector(
  formattedDateMemoization,
  [getEmployees, getCompany, recordedSingleDateWithoutRole, getUserId, getJobId, getSelectedRoleId],
  numberOfRecordedSchedules,
);

export const numberOfWorkDays = createKeyedSelector(
  formattedDateMemoization,
  [getEmployees, getCompany, recordedSingleDateWithoutRole, getUserId, getJobId, getSelectedRoleId],
  numberOfRecordedWorkDays,
);
