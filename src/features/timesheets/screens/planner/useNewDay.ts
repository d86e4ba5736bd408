import { useEffect, useEffectEvent, useRef } from 'react';
import { toDay } from '@/domain/dates/dates';
import { onReturn } from '@/services/device/onReturn';

/**
 * A planner that was left on today shows the new day to whoever comes back the next morning: a timer starts on no other.
 * An open editor keeps the day that it was opened on.
 */
export function useNewDay(shownDay: string, isEditing: boolean, goToDay: (day: string) => void): void {
  const lastToday = useRef(toDay());
  const follow = useEffectEvent(() => {
    if (isEditing) return;
    const today = toDay();
    if (shownDay === lastToday.current) goToDay(today);
    lastToday.current = today;
  });
  useEffect(() => onReturn(() => follow()), []);
}
