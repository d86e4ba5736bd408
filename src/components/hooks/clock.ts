import { useCallback, useSyncExternalStore } from 'react';
import { AppState, Platform } from 'react-native';
import { toDay } from '@/domain/dates/dates';
import { millisecondsToNextMinute, roundMsToNearestMinute } from '@/domain/utils/format';

/** Whole minutes since an instant, in milliseconds. Read from the clock each time: timers pause in the background. */
export function useElapsed(since: number | undefined): number {
  const subscribe = useCallback(
    (onTick: () => void) => (since === undefined ? () => {} : tick(since, onTick)),
    [since],
  );
  return useSyncExternalStore(subscribe, () => (since === undefined ? 0 : roundMsToNearestMinute(Date.now() - since)));
}

/** The day by the device's clock. It also changes in a window that stays in front over midnight. */
export const useToday = (): string => useSyncExternalStore(onMinute, () => toDay());

/** Calls at once, with each minute, and when somebody comes back. */
export const onMinute = (onTick: () => void) => tick(0, onTick);

function tick(since: number, onTick: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const run = () => {
    clearTimeout(timer);
    timer = setTimeout(run, millisecondsToNextMinute(Date.now() - since));
    onTick();
  };
  run();
  const subscription = AppState.addEventListener(Platform.OS === 'android' ? 'focus' : 'change', run);
  return () => {
    clearTimeout(timer);
    subscription.remove();
  };
}
