import { vi } from 'vitest';
import {
  hasRecentlyLoaded,
  listStateFailureUpdater,
  listStateLoadingUpdater,
  listStateSuccessUpdater,
  simpleLoadingState,
} from './listStates';

test('a list shows as loading only for a refresh and keeps its failure until the next request', () => {
  const failed = listStateFailureUpdater({ error: 'offline' })(listStateLoadingUpdater({ refresh: true })());
  expect(failed).toEqual({ loading: false, error: 'offline', valid: false });
  const loaded = listStateSuccessUpdater()(failed);
  expect(loaded).toEqual({ loading: false, error: 'offline', valid: true });
  expect(listStateLoadingUpdater({ refresh: false })(loaded)).toEqual({ loading: false, error: null, valid: true });
});

test('recently is less than ten minutes ago', () => {
  const now = new Date(2024, 2, 5).getTime();
  vi.useFakeTimers({ now });
  const times = [now - 599_999, String(now - 599_999), now + 1000, now - 600_000, null, 0, '', 'soon'];
  expect(times.map(hasRecentlyLoaded)).toEqual([true, true, true, false, false, false, false, false]);
  vi.useRealTimers();
});

test('an operation is followed under its key', () => {
  const types = ['ADD', 'ADDED', 'REFUSED'] as const;
  const state = { files: { loading: false }, other: 1 };
  const after = (type: string) => simpleLoadingState(state, { type, error: 'full' }, 'files', ...types);
  expect([after('ADD').files, after('ADDED').files, after('REFUSED').files]).toEqual([
    { loading: true, error: null, success: false },
    { loading: false, success: true },
    { loading: false, error: 'full' },
  ]);
  expect(after('DELETE')).toBe(state);
});
