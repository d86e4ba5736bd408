import { useEffect, useState } from 'react';
import type { TotalsData } from '@/domain/records/totals';
import { countByPerson } from '@/domain/totals/countByPerson';
import { runInSlices } from '@/domain/utils/runInSlices';
import { loadWorkDayJobHistory } from '@/features/workdays';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import {
  getCompany,
  getEmployees,
  getHolidayCache,
  getWorkDayTasksCache,
  workDaysJobFullHistory,
} from '@/store/selectors';

/** Reads all work days of a job, which only admins may, and counts them. What was counted last stays until then. */
export function useJobTotals(jobId: string): { totals?: TotalsData; failed: boolean } {
  const dispatch = useAppDispatch();
  const data = useAppSelector((state) => workDaysJobFullHistory(state, { jobId }));
  const company = useAppSelector(getCompany);
  const employees = useAppSelector(getEmployees);
  const holidayCache = useAppSelector(getHolidayCache);
  const workDayTasksCache = useAppSelector(getWorkDayTasksCache);
  const isLoading = useAppSelector((state) => state.workDays.jobHistoryLoading);
  const failed = useAppSelector((state) => state.workDays.jobHistoryError !== null);
  const [totals, setTotals] = useState<TotalsData>();

  useEffect(() => dispatch(loadWorkDayJobHistory(jobId)), [dispatch, jobId]);

  // No work days are no hours only once the read has said so.
  const isUnknown = data.length === 0 && (isLoading || failed);
  useEffect(() => {
    if (isUnknown) return undefined;
    return runInSlices(countByPerson({ data, company, employees, holidayCache, workDayTasksCache }), setTotals);
  }, [isUnknown, data, company, employees, holidayCache, workDayTasksCache]);

  return { totals: isUnknown ? undefined : totals, failed };
}
