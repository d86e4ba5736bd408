import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { Stop } from '@/services/listeners/listenersManager';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { hasRecentlyLoaded } from '@/store/listStates';
import { loadSchedules } from '../listeners/schedules';

type DayStatus = 'loading' | 'failed' | 'ready';

/**
 * Keeps the schedules of a day in the store while its screen is in front. A day that only waits beside the visible one
 * is read once, if the device has never had it.
 */
export function useScheduleDay(day: string, isInactive = false): { status: DayStatus; refresh: () => void } {
  const dispatch = useAppDispatch();
  const isFocused = useIsFocused();
  const online = useAppSelector(({ network }) => network.connected);
  const lastLoaded = useAppSelector(({ scheduling }) => scheduling.lastLoaded.get(day));
  const hasFailed = useAppSelector(({ scheduling }) => Boolean(scheduling.listState.get(day)?.error));
  const stop = useRef<Stop>(undefined);

  const load = (isForced: boolean) => {
    stop.current?.();
    if (!isInactive) stop.current = dispatch(loadSchedules(day, isForced || !hasRecentlyLoaded(lastLoaded), true));
    else if (!lastLoaded) dispatch(loadSchedules(day));
  };
  const begin = useEffectEvent(() => load(false));
  // A screen above takes the one listener over, and a read that failed without a connection is not repeated by itself.
  useEffect(() => {
    if (!isFocused) return;
    begin();
    return () => stop.current?.();
  }, [day, isInactive, isFocused, online]);

  const status = hasFailed ? 'failed' : lastLoaded || !online ? 'ready' : 'loading';
  return { status, refresh: () => load(true) };
}
