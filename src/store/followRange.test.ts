import { vi } from 'vitest';
import { createStore } from './createStore';
import { followRange } from './followRange';
import { getArrival } from './selectors';
import { seenBy } from './selectors/seenBy';

const march = { start: '2024-03-01', end: '2024-03-31', records: 'leave' } as const;

afterEach(() => void vi.useRealTimers());

test('a silent server counts as a failed load until it answers, and a new load waits again', () => {
  vi.useFakeTimers();
  const { dispatch, getState } = createStore(seenBy('olga'));
  const arrival = () => getArrival(getState(), { ...march, start: '2024-03-10' });
  const { arrive } = dispatch(followRange(march));
  expect(arrival()).toBe('awaited');
  vi.advanceTimersByTime(20_000);
  expect(arrival()).toBe('failed');
  arrive();
  expect(arrival()).toBe('arrived');
  dispatch(followRange(march)).leave();
  expect(arrival()).toBe('arrived');
  dispatch(followRange(march));
  expect(arrival()).toBe('awaited');
});
