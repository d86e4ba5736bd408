import { useEffect, useEffectEvent, useRef } from 'react';
import { useToday } from '@/components/hooks/clock';
import { toDay } from '@/domain/dates/dates';
import { onReturn } from '@/services/device/onReturn';

/**
 * A planner that was left on today shows the new day from midnight on: a timer starts on no other. An open editor keeps the
 * day that it was opened on, and the list behind it stays until the person leaves and comes back.
 */
export function useNewDay(shownDay: string, isEditing: boolean, goToDay: (day: string) => void): void {
  const today = useToday();
  const lastToday = useRef(today);
  const follow = useEffectEvent(() => {
    const now = toDay();
    if (isEditing || now === lastToday.current) return;
    if (shownDay === lastToday.current) goToDay(now);
    lastToday.current = now;
  });
  useEffect(() => follow(), [today]);
  useEffect(() => onReturn(() => follow()), []);
}
