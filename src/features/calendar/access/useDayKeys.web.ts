import { type KeyboardEvent, useEffect, useRef } from 'react';
import { isRTL } from '@/components/theme/direction';
import { addDays } from '@/domain/dates/dates';

const forward = isRTL ? -1 : 1;
const steps: Partial<Record<string, number>> = { ArrowLeft: -forward, ArrowRight: forward, ArrowUp: -7, ArrowDown: 7 };

/** A grid of days is one stop of the Tab key: the cell of `day`. The arrow keys move it, and the focus follows. */
export function useDayKeys(day: string, onMove: (day: string) => void): object {
  const ref = useRef<HTMLElement>(null);
  const moved = useRef(false);

  useEffect(() => {
    if (!moved.current) return;
    moved.current = false;
    const stops = ref.current?.querySelectorAll<HTMLElement>('[tabindex="0"]') ?? [];
    [...stops].find((stop) => !stop.closest('[inert]'))?.focus({ preventScroll: true });
  });

  const onKeyDown = (event: KeyboardEvent) => {
    const step = steps[event.key];
    if (!step || event.altKey || event.metaKey) return;
    event.preventDefault();
    moved.current = true;
    onMove(addDays(day, step));
  };
  return { ref, onKeyDown };
}
