import { vi } from 'vitest';
import { makeDeviceChecks, type Platform } from './device';

const on = (platform: Partial<Platform>) =>
  makeDeviceChecks({
    os: 'ios',
    isRTL: false,
    uniqueId: async () => 'phone-1',
    prefetchImage: async () => true,
    ...platform,
  });

test('the device is known by its id, its level and its layout', async () => {
  expect([await on({}).getDeviceId(), await on({ os: 'web' }).getDeviceId()]).toEqual(['phone-1', 'web']);
  const levels = [on({ os: 'android', version: 33 }), on({ os: 'android', version: 32 }), on({ version: 40 })];
  expect(levels.map((checks) => checks.atLeastAndroid13())).toEqual([true, false, false]);
  expect([on({ os: 'web' }).showInlineFilter(true), on({}).showInlineFilter(true)]).toEqual([true, false]);
});

test('only Android waits before it sets the focus', () => {
  vi.useFakeTimers();
  const focus = vi.fn();
  on({}).androidDelayedFocus(focus);
  expect(focus).toHaveBeenCalledTimes(1);
  on({ os: 'android' }).androidDelayedFocus(focus);
  on({ os: 'android' }).androidDelayedFocus(undefined);
  expect(focus).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(100);
  expect(focus).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});

test('an image that cannot be fetched holds nobody up', async () => {
  const prefetchImage = vi.fn(() => Promise.reject(new Error('offline')));
  await expect(on({ prefetchImage }).preloadImages(['a', 'b'])).resolves.toBeUndefined();
  expect(prefetchImage).toHaveBeenCalledTimes(2);
});
