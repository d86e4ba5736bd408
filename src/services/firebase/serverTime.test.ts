import { vi } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import { serverTime, setServerOffset } from './serverTime';

const NOON = Date.UTC(2024, 2, 5, 12);

test.each([3, -3])('a clock %i hours ahead tells the time, also after a sleep and once it is set right', (hours) => {
  const ahead = hours * HOUR_MS;
  vi.useFakeTimers({ now: NOON + ahead, toFake: ['Date', 'performance'] });
  setServerOffset(-ahead);
  expect(serverTime()).toBe(NOON);
  vi.setSystemTime(NOON + ahead + 8 * HOUR_MS);
  expect(serverTime()).toBe(NOON + 8 * HOUR_MS);
  for (const off of [0, 100_000, -100_000]) {
    vi.setSystemTime(NOON + off);
    expect(serverTime()).toBe(NOON);
  }
});
