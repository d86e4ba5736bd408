import { onTestFinished, vi } from 'vitest';
import { ActionTypes } from './actionTypes';
import { createStore } from './createStore';
import { keepTabDays } from './tabDays.web';

test('a reloaded tab shows the day that it has just had on show', () => {
  const kept = new Map<string, string>();
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
  vi.useFakeTimers({ now: new Date(2024, 2, 6, 6) });
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals());
  const load = () => {
    const store = createStore();
    // Every start is at today.
    store.dispatch({ type: ActionTypes.FIREBASE_AUTH_INACTIVE });
    keepTabDays(store);
    return store;
  };
  const shown = () => load().getState().dates.currentDate.toObject();
  load().dispatch({ type: ActionTypes.CHANGE_DATE, dateKey: 'ACTIVE_USER', currentDate: '2024-03-05' });
  expect(shown()).toMatchObject({ ACTIVE_USER: '2024-03-05', DAILY: '2024-03-06' });
  vi.setSystemTime(new Date(2024, 2, 6, 20));
  expect(shown()).toMatchObject({ ACTIVE_USER: '2024-03-06' });
  vi.setSystemTime(new Date(2024, 2, 7, 6));
  expect(shown()).toMatchObject({ ACTIVE_USER: '2024-03-07', DAILY: '2024-03-07' });
});
