import { reloadAppAsync } from 'expo';
import { getCalendars } from 'expo-localization';
import { AppState } from 'react-native';
import { followTimeZone } from './followTimeZone';

jest.mock('expo', () => ({ reloadAppAsync: jest.fn(async () => {}) }));
jest.mock('expo-localization', () => ({ ...jest.requireActual('expo-localization'), getCalendars: jest.fn() }));

const travelTo = (timeZone: string) => jest.mocked(getCalendars).mockReturnValue([{ timeZone }] as never);

test('who comes back in a zone with another time has the app start anew', async () => {
  const states = jest.spyOn(AppState, 'addEventListener');
  const comeBack = async () => {
    for (const [, listener] of states.mock.calls) listener('active');
    await new Promise((resolve) => setTimeout(resolve, 100));
  };
  travelTo('Europe/Berlin');
  const stop = followTimeZone();
  await comeBack();
  travelTo('Europe/Vienna');
  await comeBack();
  expect(reloadAppAsync).not.toHaveBeenCalled();
  travelTo('Europe/London');
  await comeBack();
  expect(reloadAppAsync).toHaveBeenCalledTimes(1);
  stop();
});
