import { useEffect, useEffectEvent, useRef } from 'react';
import { useStore } from 'react-redux';
import { getLastPress } from '@/components/dialogs/doubleTaps';
import { onMinute, useToday } from '@/components/hooks/clock';
import { useOnChange } from '@/components/hooks/hooks';
import { DateKeys } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import { isLeftBehind, LEFT_AFTER } from '@/domain/dates/shownDay';
import { changeDate, getSelectedDay } from '@/features/calendar';
import { onReturn } from '@/services/device/onReturn';
import { useAppDispatch } from '@/store/hooks';
import type { RootState } from '@/store/rootReducer';
import { SAVED, useSaves } from './useSaves';

const HOURS = [...SAVED, 'workDayEndTimerSuccess', 'timerEditSuccess', 'startStopLunchSuccess'] as const;

/**
 * A planner that was left, or is on today, shows the new day from midnight on, unless somebody has chosen a day since. Whoever
 * saves hours in an editor stays on its day, on which these are: those of a night began the evening before.
 */
export function useNewDay(dateKey: DateKeys, isEditing: boolean): void {
  const dispatch = useAppDispatch();
  const { getState } = useStore<RootState>();
  const getShownDay = () => getSelectedDay(getState(), dateKey);
  const goToDay = (day: string) => dispatch(changeDate(dateKey, day));
  const today = useToday();
  const lastToday = useRef(today);
  const follow = useEffectEvent(() => {
    if (isEditing) return;
    const now = toDay();
    // From the store: a link may have chosen another day since the last render.
    const shownDay = getShownDay();
    const chosenAt = getState().dates.chosenAt.get(dateKey) ?? 0;
    // A window that wakes up may hear of the new day only after that.
    const isLeft = now !== lastToday.current && Date.now() - chosenAt > LEFT_AFTER;
    const isOver = (shownDay === lastToday.current || isLeft) && toDay(chosenAt) !== now;
    // Whoever has left the planner of a member comes back to the period that they are correcting, or paying.
    const isLeftToday = dateKey !== DateKeys.employee && isLeftBehind(shownDay, Math.max(chosenAt, getLastPress()));
    if (isOver || isLeftToday) goToDay(now);
    lastToday.current = now;
  });
  useEffect(() => follow(), [today]);
  useEffect(() => onReturn(() => follow()), []);
  useEffect(() => onMinute(() => follow()), []);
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
    goToDay(getShownDay());
  });
}
