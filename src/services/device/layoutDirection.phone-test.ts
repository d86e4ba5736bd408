import { reloadAppAsync } from 'expo';
import { I18nManager } from 'react-native';
import { followLanguage } from './layoutDirection';

jest.mock('expo', () => ({ reloadAppAsync: jest.fn() }));

test.each([
  ['ar', false, true],
  ['ar', true, false],
  ['en', true, true],
  ['en', false, false],
])('a first run in "%s" with right to left %s restarts: %s', async (language, isRTL, restarts) => {
  jest.clearAllMocks();
  jest.replaceProperty(I18nManager, 'isRTL', isRTL);
  const force = jest.spyOn(I18nManager, 'forceRTL');
  const keep = jest.fn(async () => {});
  await followLanguage(language, keep);
  expect(force).toHaveBeenCalledWith(language === 'ar');
  expect([keep.mock.calls.length, jest.mocked(reloadAppAsync).mock.calls.length]).toEqual(restarts ? [1, 1] : [0, 0]);
});
