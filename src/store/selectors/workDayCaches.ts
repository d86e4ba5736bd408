import { createSelector } from 'reselect';
import { updateWorkDaysCache } from '@/domain/recordedDates/workDaysCache';
import type { RootState } from '../rootReducer';

/** The loaded work days, with what this device has not sent yet laid over them. */
export const getWorkDaysCaches = createSelector(
  [
    (state: RootState) => state.workDays.dailyCache,
    (state: RootState) => state.workDays.employeeCache,
    (state: RootState) => state.workDays.jobCache,
    (state: RootState) => state.workDays.unsent,
  ],
  (dailyCache, employeeCache, jobCache, unsent) => {
    let caches = { dailyCache, employeeCache, jobCache };
    for (const workDay of unsent?.replaced ?? []) caches = updateWorkDaysCache(caches, null, workDay);
    for (const workDay of unsent?.waiting ?? []) caches = updateWorkDaysCache(caches, workDay, null);
    return caches;
  },
);
