import AsyncStorage from '@react-native-async-storage/async-storage';
import { vi } from 'vitest';
import { identity } from '@/services/reporting/identity';
import { noteAppVersion } from './appVersion';

afterEach(() => void vi.useRealTimers());

test.each([
  ['an admin from a version without rounding', '20.3.0', true, true],
  ['an admin from long ago', '9.12.1', true, true],
  ['an admin from a later version', '20.10.0', true, false],
  ['a worker', '20.3.0', false, false],
  ['a new installation', null, true, false],
])('an update is told once: %s', async (_, last, isAdmin, isTold) => {
  vi.useFakeTimers();
  await AsyncStorage.clear();
  if (last) await AsyncStorage.setItem('APP_VERSION', last);
  const tellOfRounding = vi.fn();
  await noteAppVersion(isAdmin, tellOfRounding);
  await noteAppVersion(isAdmin, tellOfRounding);
  vi.runAllTimers();
  expect(tellOfRounding).toHaveBeenCalledTimes(isTold ? 1 : 0);
  expect(await AsyncStorage.getItem('APP_VERSION')).toBe(identity.version);
});
