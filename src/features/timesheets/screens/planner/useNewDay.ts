import { useEffect, useEffectEvent, useRef } from 'react';
import { useToday } from '@/components/hooks/clock';
import { useOnChange } from '@/components/hooks/hooks';
import type { DateKeys } from '@/domain/constants';
import { HOUR_MS, toDay } from '@/domain/dates/dates';
import { changeDate, getSelectedDay } from '@/features/calendar';
import { onReturn } from '@/services/device/onReturn';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { SAVED, useSaves } from './useSaves';

const HOURS = [...SAVED, 'workDayEndTimerSuccess', 'timerEditSuccess', 'startStopLunchSuccess'] as const;

/** Nobody looks any more at a day that was chosen so long ago: a shop's tablet is never closed. */
const LEFT_AFTER = HOUR_MS;

/**
 * A planner that was left, or is on today, shows the new day from midnight on, unless somebody has chosen a day since. Whoever
 * saves hours in an editor stays on its day, on which these are: those of a night began the evening before.
 */
export function useNewDay(dateKey: DateKeys, isEditing: boolean): void {
  const dispatch = useAppDispatch();
  const shownDay = useAppSelector((state) => getSelectedDay(state, dateKey));
  const chosenAt = useAppSelector((state) => state.dates.chosenAt.get(dateKey) ?? 0);
  const goToDay = (day: string) => dispatch(changeDate(dateKey, day));
  const today = useToday();
  const lastToday = useRef(today);
  const follow = useEffectEvent(() => {
    if (isEditing) return;
    const now = toDay();
    // A window that wakes up may hear of the new day only after that.
    const isLeft = now !== lastToday.current && Date.now() - chosenAt > LEFT_AFTER;
    if ((shownDay === lastToday.current || isLeft) && toDay(chosenAt) !== now) goToDay(now);
    lastToday.current = now;
  });
  useEffect(() => follow(), [today]);
  useEffect(() => onReturn(() => follow()), []);
  const hasSaved = useRef(false);
  useSaves(HOURS, () => {
    hasSaved.current = true;
  });
  useOnChange(isEditing, () => {
    if (isEditing) {
      hasSaved.current = false;
      return;
    }
    if (!hasSaved.current) return follow();
    lastToday.current = toDay();
    // Chosen anew, it also stays when they come back to the app on the same date.
    goToDay(shownDay);
  });
}
