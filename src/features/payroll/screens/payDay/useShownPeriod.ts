import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { getLastPress } from '@/components/dialogs/doubleTaps';
import { onMinute } from '@/components/hooks/clock';
import { toDay } from '@/domain/dates/dates';
import { findPayPeriodRange } from '@/domain/dates/payPeriods';
import { isLeftBehind } from '@/domain/dates/shownDay';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';

/**
 * Opens on today's period, also for whoever has left the page open since the last pay day. Whoever corrects a day or takes a
 * report meanwhile finds the shown one again, and whoever pays people at midnight goes on with it.
 */
export function useShownPeriod({ payPeriod, cutOffs }: Pick<Company, 'payPeriod' | 'cutOffs'>) {
  const findCurrent = () => findPayPeriodRange(toDay(), payPeriod, cutOffs);
  const [dateRange, setDateRange] = useState(findCurrent);
  const [openedAt] = useState(() => Date.now());
  const shownOn = useRef(toDay(openedAt));
  const usedAt = useRef(openedAt);
  const follow = useEffectEvent(() => {
    // A device that wakes up may be pressed before it hears of the new day.
    const isLeft = isLeftBehind(shownOn.current, usedAt.current);
    usedAt.current = Math.max(usedAt.current, getLastPress());
    if (!isLeft) return;
    shownOn.current = toDay();
    setDateRange(findCurrent());
  });
  useEffect(() => onMinute(() => follow()), []);
  /** Until the next date, also on a device that has just woken up: the next press pays what was chosen, or was paid last. */
  const keep = (range: DateRange) => {
    shownOn.current = toDay();
    usedAt.current = Date.now();
    setDateRange(range);
  };
  return [dateRange, keep] as const;
}
