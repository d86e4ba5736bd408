import { useCallback, useEffect, useRef } from 'react';
import { useOnChange, useUpdatedRef } from '@/components/hooks/hooks';
import { useToast } from '@/components/feedback/toast';
import { loadWorkDays, loadWorkDaysJob } from '@/features/workdays';
import { t } from '@/i18n';
import type { Stop } from '@/services/listeners/listenersManager';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { hasRecentlyLoaded, type ListState } from '@/store/listStates';
import type { RootState } from '@/store/rootReducer';

// A day is the company's, or with a `jobId` that job's.

/** The day in view is followed until it leaves the view; one beside it is read once. Returns what loads it anew. */
export function useDayLoad(date: string, jobId: string | undefined, isInactive: boolean): () => void {
  const dispatch = useAppDispatch();
  const toast = useToast();
  const stop = useRef<Stop>(undefined);

  const load = useCallback(
    (force: boolean) =>
      dispatch((_, getState) => {
        const lastLoaded = getLastLoaded(getState(), date, jobId);
        stop.current?.();
        if (!isInactive) stop.current = dispatch(loadDay(date, jobId, force || !hasRecentlyLoaded(lastLoaded), true));
        else if (!lastLoaded) dispatch(loadDay(date, jobId, false, false));
      }),
    [dispatch, date, jobId, isInactive],
  );
  useEffect(() => {
    load(false);
    return () => stop.current?.();
  }, [load]);

  // A page out of sight says nothing: it tries again when it comes into view.
  const hasFailed = useAppSelector((state) => !isInactive && Boolean(getDayState(state, date, jobId)?.error));
  useOnChange(hasFailed, () =>
    // An error from an earlier visit is gone by now: the load above has cleared it.
    dispatch(
      (_, getState) =>
        hasFailed && getDayState(getState(), date, jobId)?.error && toast.show(t('common:failed_to_load')),
    ),
  );

  const latest = useUpdatedRef(load);
  return useCallback(() => latest.current(true), [latest]);
}

export const loadDay = (
  date: string,
  jobId: string | undefined,
  refresh: boolean,
  isListener: boolean,
): AppThunk<Stop> =>
  jobId === undefined ? loadWorkDays(date, refresh, isListener) : loadWorkDaysJob(jobId, date, refresh, isListener);

export const getDayState = ({ workDays }: RootState, date: string, jobId?: string): ListState | undefined =>
  jobId === undefined ? workDays.dailyListState.get(date) : workDays.jobListState.get(jobId)?.get(date);

export const getLastLoaded = ({ workDays }: RootState, date: string, jobId?: string): number | undefined =>
  jobId === undefined ? workDays.dailyLastLoaded.get(date) : workDays.jobLastLoaded.get(jobId)?.get(date);
