import { reloadAppAsync } from 'expo';
import { getCalendars } from 'expo-localization';
import { AppState } from 'react-native';
import { followTimeZone } from './followTimeZone';

jest.mock('expo', () => ({ reloadAppAsync: jest.fn(async () => {}) }));
jest.mock('expo-localization', () => ({
  ...jest.requireActual('expo-localization'),
  getCalendars: jest.fn(() => [{ timeZone: 'Europe/Berlin' }]),
}));

const travelTo = (timeZone: string) => jest.mocked(getCalendars).mockReturnValue([{ timeZone }] as never);

test.each([
  ['Europe/Vienna', 0],
  ['Europe/London', 1],
  ['Unknown/ToTheEngine', 1],
])('a program that was started in Berlin and is opened in %s starts anew %i times', async (timeZone, times) => {
  const states = jest.spyOn(AppState, 'addEventListener').mockClear();
  const expectRestarts = async (count: number) => {
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(reloadAppAsync).toHaveBeenCalledTimes(count);
    jest.mocked(reloadAppAsync).mockClear();
  };
  travelTo('Europe/Berlin');
  const stop = followTimeZone();
  await expectRestarts(0);
  travelTo(timeZone);
  for (const [, listener] of states.mock.calls) listener('active');
  await expectRestarts(times);
  stop();

  // The system had started it, and nobody has seen it yet.
  followTimeZone()();
  await expectRestarts(times);
});
