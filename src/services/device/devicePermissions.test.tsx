import AsyncStorage from '@react-native-async-storage/async-storage';
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

/** Opens the page in a browser that says "prompt" at each visit until a position was asked for. */
async function visit(vendor: string) {
  let state = 'prompt';
  const getCurrentPosition = (found: () => void) => {
    state = 'granted';
    found();
  };
  const permissions = { query: async () => ({ state }) };
  vi.stubGlobal('navigator', { vendor, permissions, geolocation: { getCurrentPosition } });
  vi.resetModules();
  return import('./devicePermissions.web');
}

test.each([
  ['Apple Computer, Inc.', true],
  ['Google Inc.', false],
])('a position that was allowed in a browser of %s is known at the next visit: %s', async (vendor, isKnown) => {
  await AsyncStorage.clear();
  const first = await visit(vendor);
  expect(await first.checkLocationPermission()).toEqual({ granted: false, canAskAgain: true });
  expect(await first.askForLocation()).toEqual({ granted: true });
  const second = await visit(vendor);
  expect(await second.checkLocationPermission()).toEqual({ granted: isKnown, canAskAgain: true });
});
