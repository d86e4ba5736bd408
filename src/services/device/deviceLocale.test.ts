import { afterEach, expect, test, vi } from 'vitest';
import { getDeviceLocale } from './deviceLocale.web';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['de', ['de', 'DE']],
  ['de-AT', ['de', 'AT']],
  ['en', ['en', 'US']],
  [undefined, ['en', 'US']],
  ['C', ['en', 'US']],
])('a browser in %s', (language, locale) => {
  vi.stubGlobal('navigator', { language });
  expect(getDeviceLocale()).toEqual(locale);
});
