import { act, fireEvent, render, screen } from '@testing-library/react-native';
import {
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  getLastKnownPositionAsync,
  requestForegroundPermissionsAsync,
  watchPositionAsync,
} from 'expo-location';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { AlertContext } from '@/components/dialogs/alert';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { AppMap } from './AppMap';
import { CurrentLocationMap } from './CurrentLocationMap';
import { LocationPermission } from './LocationPermission';
import { mayLocate } from './permissionStatus';

jest.mock('expo-location', () => ({
  Accuracy: {},
  getCurrentPositionAsync: jest.fn(),
  getLastKnownPositionAsync: jest.fn(async () => null),
  hasServicesEnabledAsync: async () => true,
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
const at = (latitude: number, age = 0) =>
  ({ coords: { latitude, longitude: 13, speed: 1 }, timestamp: Date.now() - age }) as never;

test('the map tells of a failure, tries again, follows the phone and stops with its sheet', async () => {
  jest.useFakeTimers();
  const [remove, found] = [jest.fn(), jest.fn()];
  jest.mocked(getForegroundPermissionsAsync).mockResolvedValue({ granted: true } as never);
  const watch = jest
    .mocked(watchPositionAsync)
    .mockResolvedValue({ remove })
    .mockRejectedValueOnce(Object.assign(new Error(), { code: 'ERR_LOCATION_SETTINGS_UNSATISFIED' }));
  const { alert } = show(<CurrentLocationMap top={0} bottom={0} onLocation={found} />);
  await wait(200);
  expect(alert).toHaveBeenCalledWith('Location Not Enabled', expect.any(String));

  await press('Find Location');
  await wait(10_000);
  screen.getByText(/taking a while/);
  const report = (location: never) => act(async () => watch.mock.lastCall?.[1](location));
  jest.mocked(getCurrentPositionAsync).mockResolvedValue(at(52));
  // The last known position, from another place.
  await report(at(48, 3_600_000));
  await report(at(53));
  const positions = [52, 53].map((latitude) => ({ position: { latitude, longitude: 13 } }));
  expect(found.mock.calls.flat()).toEqual([null, undefined, ...positions]);
  expect(screen.queryByText(/taking a while/)).toBeNull();

  await act(async () => watch.mock.lastCall?.[2]?.('Location unavailable'));
  expect(found).toHaveBeenLastCalledWith(null);
  await press('Find Location');
  await wait(0);
  await report(at(54));
  expect(found).toHaveBeenLastCalledWith({ position: { latitude: 54, longitude: 13 } });

  screen.unmount();
  expect(remove).toHaveBeenCalledTimes(2);
});

test('where no position can be found, the last known one counts for a long shift', async () => {
  jest.useFakeTimers();
  jest.mocked(getForegroundPermissionsAsync).mockResolvedValue({ granted: true } as never);
  const watch = jest.mocked(watchPositionAsync).mockResolvedValue({ remove: jest.fn() });
  const lookUp = () => new Promise<never>((_, reject) => setTimeout(reject, 10_000, new Error('Cannot obtain it')));
  jest.mocked(getCurrentPositionAsync).mockImplementation(lookUp);
  type Watch = Parameters<typeof watchPositionAsync>;
  const search = async (minutes?: number, meanwhile?: (watch: Watch) => void) => {
    const found = jest.fn();
    const { alert } = show(<CurrentLocationMap top={0} bottom={0} onLocation={found} />);
    await wait(200);
    const call = watch.mock.lastCall as Watch;
    if (minutes) await act(async () => call[1](at(48, minutes * 60_000)));
    await act(async () => meanwhile?.(call));
    await wait(10_000);
    screen.unmount();
    return [found.mock.lastCall?.[0]?.position.latitude, alert.mock.calls.length];
  };
  expect(await search(15 * 60)).toEqual([48, 0]);
  expect(await search(17 * 60)).toEqual([undefined, 1]);
  // Neither a newer position nor the end of the watch is undone.
  expect(await search(50, ([, report]) => report(at(52)))).toEqual([52, 0]);
  expect(await search(50, ([, , fail]) => fail?.('Location services are disabled'))).toEqual([undefined, 1]);
  // Android's watch says nothing there.
  jest.mocked(getLastKnownPositionAsync).mockResolvedValueOnce(at(49, 15 * 60 * 60_000));
  expect(await search()).toEqual([49, 0]);
  expect(await search()).toEqual([undefined, 0]);
});

test('who grants only the approximate position is told that it is not enough', async () => {
  const { store } = show(<LocationPermission />);
  const grant = async (details: object) => {
    jest.mocked(requestForegroundPermissionsAsync).mockResolvedValue({ granted: true, ...details } as never);
    await press('Enable Location');
    return [mayLocate(store.getState().permissions.locationStatus), Boolean(screen.queryByText(/precise location/))];
  };
  expect(await grant({ android: { accuracy: 'coarse' } })).toEqual([false, true]);
  expect(await grant({ ios: { accuracy: 'reduced' } })).toEqual([false, true]);
  expect(await grant({ android: { accuracy: 'fine' } })).toEqual([true, false]);
});

test('an Android map gets another padding only once it is ready', () => {
  const map = (bottom: number) => (
    <AppMap latitude={52} longitude={13} mapPadding={{ top: 0, right: 0, bottom, left: 0 }} testID="map" />
  );
  const padding = () => screen.getByTestId('map').props.mapPadding.bottom;
  render(map(200));
  screen.rerender(map(300));
  expect(padding()).toBe(200);
  fireEvent(screen.getByTestId('map'), 'mapReady');
  expect(padding()).toBe(300);
});
