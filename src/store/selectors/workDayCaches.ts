import { createSelector } from 'reselect';
import { updateWorkDaysCache } from '@/domain/recordedDates/workDaysCache';
import type { RootState } from '../rootReducer';
import { getPayments, layPayments } from './payments';

/** The loaded work days, with what this device has not sent yet and the payments of a moment ago laid over them. */
export const getWorkDaysCaches = createSelector(
  [
    (state: RootState) => state.workDays.dailyCache,
    (state: RootState) => state.workDays.employeeCache,
    (state: RootState) => state.workDays.jobCache,
    (state: RootState) => state.workDays.unsent,
    getPayments,
  ],
  (dailyCache, employeeCache, jobCache, unsent, payments) => {
    let caches = { dailyCache, employeeCache, jobCache };
    for (const workDay of unsent?.replaced ?? []) caches = updateWorkDaysCache(caches, null, workDay);
    for (const workDay of unsent?.waiting ?? []) caches = updateWorkDaysCache(caches, workDay, null);
    for (const userId of payments.keys()) {
      const days = caches.employeeCache.get(userId)?.map((workDays) => layPayments(workDays, payments));
      if (days) caches = { ...caches, employeeCache: caches.employeeCache.set(userId, days) };
    }
    return caches;
  },
);
