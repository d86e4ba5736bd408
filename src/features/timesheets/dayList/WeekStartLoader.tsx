import { useEffect, useState } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, getEarlierWeekDays } from '@/store/selectors';
import { getDayState, loadDay } from './useDayLoad';

/** Keeps the days before a day in its week in the store, where weekly overtime counts them. Renders nothing. */
export function WeekStartLoader({ date, jobId }: { date: string; jobId?: string }) {
  const company = useAppSelector(getCompany);
  // The day's own rows come first.
  const isDue = useAppSelector((state) => Boolean(getDayState(state, date, jobId)?.valid));
  return getEarlierWeekDays(date, company).map((day) => (
    <DayListener key={day} date={day} jobId={jobId} isDue={isDue} />
  ));
}

function DayListener({ date, jobId, isDue }: { date: string; jobId?: string; isDue: boolean }) {
  const dispatch = useAppDispatch();
  const [isStarted, setStarted] = useState(isDue);
  if (isDue && !isStarted) setStarted(true);
  useEffect(
    () => (isStarted ? dispatch(loadDay(date, jobId, false, true)) : undefined),
    [dispatch, date, jobId, isStarted],
  );
  return null;
}
