import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { getForegroundPermissionsAsync, requestForegroundPermissionsAsync, watchPositionAsync } from 'expo-location';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { AlertContext } from '@/components/dialogs/alert';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { CurrentLocationMap } from './CurrentLocationMap';
import { LocationPermission } from './LocationPermission';
import { mayLocate } from './permissionStatus';

jest.mock('expo-location', () => ({
  Accuracy: {},
  getForegroundPermissionsAsync: jest.fn(),
  requestForegroundPermissionsAsync: jest.fn(),
  watchPositionAsync: jest.fn(),
}));

function show(view: ReactElement) {
  const [store, alert] = [createStore(), jest.fn()];
  render(
    <Provider store={store}>
      <AlertContext value={{ alert }}>{view}</AlertContext>
    </Provider>,
  );
  return { store, alert };
}

beforeAll(() => initTranslations({ en }, 'en'));
// The first render compiles React Native's components.
jest.setTimeout(120_000);

const press = (text: string) => act(async () => fireEvent.press(screen.getByText(text)));
const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test('the map tells of a failure, tries again, follows the phone and stops with its sheet', async () => {
  jest.useFakeTimers();
  const [remove, found] = [jest.fn(), jest.fn()];
  jest.mocked(getForegroundPermissionsAsync).mockResolvedValue({ granted: true } as never);
  const watch = jest
    .mocked(watchPositionAsync)
    .mockResolvedValue({ remove })
    .mockRejectedValueOnce(Object.assign(new Error(), { code: 'ERR_LOCATION_SETTINGS_UNSATISFIED' }));
  const { alert } = show(<CurrentLocationMap disableTouch onLocation={found} />);
  await wait(200);
  expect(alert).toHaveBeenCalledWith('Location Not Enabled', expect.any(String));

  await press('Find Location');
  await wait(10_000);
  screen.getByText(/taking a while/);
  for (const latitude of [52, 53])
    act(() => void watch.mock.lastCall?.[1]({ coords: { latitude, longitude: 13, speed: 1 } } as never));
  const positions = [52, 53].map((latitude) => ({ position: { latitude, longitude: 13 } }));
  expect(found.mock.calls.flat()).toEqual([null, undefined, ...positions]);
  expect(screen.queryByText(/taking a while/)).toBeNull();

  screen.unmount();
  expect(remove).toHaveBeenCalledTimes(1);
});

test('who grants only the approximate position is told that it is not enough', async () => {
  const { store } = show(<LocationPermission />);
  const grant = async (accuracy: string) => {
    jest.mocked(requestForegroundPermissionsAsync).mockResolvedValue({ granted: true, android: { accuracy } } as never);
    await press('Enable Location');
    return [mayLocate(store.getState().permissions.locationStatus), Boolean(screen.queryByText(/precise location/))];
  };
  expect(await grant('coarse')).toEqual([false, true]);
  expect(await grant('fine')).toEqual([true, false]);
});
