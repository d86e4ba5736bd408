import { useEffect } from 'react';
import { useStore } from 'react-redux';
import type { RootState } from '@/store/rootReducer';

type Result = 'editWorkDayResult' | 'addWorkDayResult' | 'workDayStartTimerSuccess';

export const EDITED: readonly Result[] = ['editWorkDayResult'];
export const SAVED: readonly Result[] = ['editWorkDayResult', 'addWorkDayResult', 'workDayStartTimerSuccess'];

/** Tells the day of each work day that is saved anywhere in the app. */
export function useSavedWorkDay(results: readonly Result[], onSaved: (day: string) => void): void {
  const store = useStore<RootState>();
  // Not by a selector: both halves of a split shift arrive before the next render, and the first one counts.
  useEffect(() => {
    let last = store.getState().workDays;
    return store.subscribe(() => {
      const before = last;
      const now = (last = store.getState().workDays);
      for (const result of results) if (now[result] && !before[result]) onSaved(now[result].queryDate);
    });
  }, [store, results, onSaved]);
}
