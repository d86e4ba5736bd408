import { useEffect, useState } from 'react';
import { isWeeklyOvertimeEnabled } from '@/domain/company/companySwitches';
import { addDays, weekdayOf } from '@/domain/dates/dates';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { getLastLoaded, loadDay } from './useDayLoad';

/** Keeps the days before a day in its week in the store, where weekly overtime counts them. Renders nothing. */
export function WeekStartLoader({ date, jobId }: { date: string; jobId?: string }) {
  const isCounted = useAppSelector((state) => isWeeklyOvertimeEnabled(getCompany(state)));
  // The day's own rows come first.
  const isDue = useAppSelector((state) => getLastLoaded(state, date, jobId) !== undefined);
  const days = Array.from({ length: isCounted ? weekdayOf(date) : 0 }, (_, index) => addDays(date, -1 - index));
  return days.map((day) => <DayListener key={day} date={day} jobId={jobId} isDue={isDue} />);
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
