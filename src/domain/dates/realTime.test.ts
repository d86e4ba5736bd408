import { vi } from 'vitest';
import { HOUR_MS } from './dates';
import { correctClock, realTime } from './realTime';

const NOON = Date.UTC(2024, 2, 5, 12);

test.each([2 * HOUR_MS, -2 * HOUR_MS])(
  'a clock that is %i ms ahead is corrected until somebody sets it right',
  (ahead) => {
    vi.useFakeTimers({ now: NOON + ahead, toFake: ['Date'] });
    correctClock(-ahead);
    expect(realTime()).toBe(NOON);
    vi.setSystemTime(NOON);
    expect(realTime()).toBe(NOON);
    // The device has slept since.
    vi.setSystemTime(NOON + 8 * HOUR_MS);
    expect(realTime()).toBe(NOON + 8 * HOUR_MS);
  },
);

test('the way of an answer does not move a right clock', () => {
  vi.useFakeTimers({ now: NOON, toFake: ['Date'] });
  correctClock(-5000);
  expect(realTime()).toBe(NOON);
});
