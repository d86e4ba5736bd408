import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { type ImagePickerResult, launchCameraAsync } from 'expo-image-picker';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { AlertContext } from '@/components/dialogs/alert';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { takeClockPhoto } from './clockPhoto';
import { useLostPhotoNotice } from './useLostPhotoNotice';

jest.mock('expo-image-manipulator', () => ({}));
jest.mock('expo-image-picker', () => ({
  CameraType: {},
  launchCameraAsync: jest.fn(),
}));
jest.mock('@/services/device/devicePermissions', () => ({ askForCamera: async () => true }));

beforeAll(() => initTranslations({ en }, 'en'));

const openCamera = () => takeClockPhoto({ alert: jest.fn(), explain: async () => {} }).catch(() => {});

/** What a start of the app says, and whether it takes the next photo itself. */
async function startApp() {
  const alert = jest.fn();
  const store = createStore();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <AlertContext value={{ alert }}>{children}</AlertContext>
    </Provider>
  );
  renderHook(() => useLostPhotoNotice(), { wrapper });
  await act(() => new Promise(setImmediate));
  return { told: alert.mock.calls.length, ownCamera: store.getState().app.advancedSettings.simplifiedCameraEnabled };
}

test('whoever clocks while the phone ends the app under its camera is told once, and gets the own camera', async () => {
  let close = (_result: ImagePickerResult) => {};
  jest.mocked(launchCameraAsync).mockReturnValue(new Promise((resolve) => (close = resolve)));
  const event = openCamera();
  await waitFor(() => expect(launchCameraAsync).toHaveBeenCalled());
  const left = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
  // Only the screen was built anew: the photo is still to come.
  expect(await startApp()).toEqual({ told: 0, ownCamera: false });
  close({ canceled: true, assets: null });
  await event;
  expect(await startApp()).toEqual({ told: 0, ownCamera: false });

  await AsyncStorage.multiSet(left.map(([key, value]) => [key, value ?? '']));
  expect(await startApp()).toEqual({ told: 1, ownCamera: true });
  expect(await startApp()).toEqual({ told: 0, ownCamera: false });
});
