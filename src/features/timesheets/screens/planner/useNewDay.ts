import { useEffect, useEffectEvent, useRef } from 'react';
import { useToday } from '@/components/hooks/clock';
import { useOnChange } from '@/components/hooks/hooks';
import { toDay } from '@/domain/dates/dates';
import { onReturn } from '@/services/device/onReturn';
import { SAVED, useSaves } from './useSaves';

const HOURS = [...SAVED, 'workDayEndTimerSuccess', 'timerEditSuccess', 'startStopLunchSuccess'] as const;

/**
 * A planner that was left on today shows the new day from midnight on. Whoever saves hours in an editor stays on its day, on which
 * these are: those of a night began the evening before.
 */
export function useNewDay(shownDay: string, isEditing: boolean, goToDay: (day: string) => void): void {
  const today = useToday();
  const lastToday = useRef(today);
  const follow = useEffectEvent(() => {
    if (isEditing) return;
    const now = toDay();
    if (shownDay === lastToday.current && shownDay !== now) goToDay(now);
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
