import { useEffect, useEffectEvent } from 'react';
import { useStore } from 'react-redux';
import type { RootState } from '@/store/rootReducer';

type Saves = Pick<
  RootState['workDays'],
  | 'editWorkDayResult'
  | 'addWorkDayResult'
  | 'workDayStartTimerSuccess'
  | 'workDayEndTimerSuccess'
  | 'timerEditSuccess'
  | 'startStopLunchSuccess'
  | 'paySuccess'
>;

export const EDITED = ['editWorkDayResult'] as const;
export const SAVED = ['editWorkDayResult', 'addWorkDayResult', 'workDayStartTimerSuccess'] as const;

/** Tells of each work day that is saved, or pay mark that is set, anywhere in the app: news, not the answer to a write. */
export function useSaves<Name extends keyof Saves>(
  names: readonly Name[],
  onSaved: (saved: NonNullable<Saves[Name]>) => void,
): void {
  const store = useStore<RootState>();
  const tell = useEffectEvent(onSaved);
  // Not by a selector: both halves of a split shift arrive before the next render, and the first one counts.
  useEffect(() => {
    let last: Saves = store.getState().workDays;
    return store.subscribe(() => {
      const before = last;
      const now = (last = store.getState().workDays);
      for (const name of names) {
        const saved = now[name];
        if (saved && !before[name]) tell(saved);
      }
    });
  }, [store, names]);
}
