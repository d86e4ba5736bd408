import { useCallback, useEffect, useEffectEvent, useRef } from 'react';
import { useToday } from '@/components/hooks/clock';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { toDay } from '@/domain/dates/dates';
import { onReturn } from '@/services/device/onReturn';

/**
 * A planner that was left on today shows the new day from midnight on, or once its editor is closed: a timer starts on no
 * other. Answers with the way to another day for as long as the editor is open, such as that on which a night shift began.
 */
export function useNewDay(shownDay: string, isEditing: boolean, goToDay: (day: string) => void) {
  const today = useToday();
  const lastToday = useRef(today);
  const shown = useUpdatedRef(shownDay);
  const leftDay = useRef<string>(undefined);
  const follow = useEffectEvent(() => {
    if (isEditing) return;
    const now = toDay();
    const day = leftDay.current ?? shownDay;
    const next = day === lastToday.current ? now : day;
    if (next !== shownDay) goToDay(next);
    leftDay.current = undefined;
    lastToday.current = now;
  });
  useEffect(() => follow(), [today, isEditing]);
  useEffect(() => onReturn(() => follow()), []);

  return useCallback(
    (day: string) => {
      leftDay.current = shown.current;
      goToDay(day);
    },
    [shown, goToDay],
  );
}
