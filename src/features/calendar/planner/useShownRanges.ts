import { useEffect, useLayoutEffect, useMemo } from 'react';
import type { DateKeys } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import { getRecordedDates } from '@/features/workdays';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, getDateRange } from '@/store/selectors';
import { constructDateRanges } from '../ranges';
import { getSelectedDay, selectWithRange } from '../selection';

/** The ranges around the selected day. The store's range follows them, and so do the records that mark the days. */
export function useShownRanges(dateKey: DateKeys, initialDate?: string | null) {
  const dispatch = useAppDispatch();
  const pin = useAppSelector((state) => getCompany(state).pin);
  const payPeriod = useAppSelector((state) => getCompany(state).payPeriod);
  const cutOffs = useAppSelector((state) => getCompany(state).cutOffs);
  const mode = useAppSelector((state) => state.dates.dateRangeMode);
  const day = useAppSelector((state) => getSelectedDay(state, dateKey));
  const stored = useAppSelector((state) => getDateRange(state, { dateKey }));

  const { start, end } = constructDateRanges(payPeriod, cutOffs, day, mode)[1];
  const ranges = useMemo(() => constructDateRanges(payPeriod, cutOffs, start, mode), [payPeriod, cutOffs, start, mode]);

  // Before the screen is painted, so that its lists never show another range than the calendar.
  useLayoutEffect(() => {
    if (initialDate) dispatch(selectWithRange(dateKey, toDay(initialDate)));
  }, [dispatch, dateKey, initialDate]);
  const isStale = stored?.start !== start || stored.end !== end;
  useLayoutEffect(() => {
    if (isStale) dispatch(selectWithRange(dateKey));
  });

  // Never stopped, only replaced by the key's next range: a planner lower in the stack may show the same key.
  useEffect(() => {
    if (pin) dispatch(getRecordedDates({ start, end }, true, true, dateKey));
  }, [dispatch, dateKey, pin, start, end]);

  return { day, ranges, mode, payPeriod };
}
