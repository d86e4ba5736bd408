import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { copyAsync, moveAsync } from 'expo-file-system/legacy';
import { createRef } from 'react';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { CameraModal } from '../camera/CameraModal';
import type { CameraHandle } from '../camera/cameraTypes';
import { locateLocalPhoto } from '../offline/localPhotos';
import { takeClockPhoto } from './clockPhoto';

const mockPhone = { granted: true, takePictureAsync: jest.fn() };
jest.mock('expo-file-system/legacy', () => ({
  cacheDirectory: 'file:///cache/',
  documentDirectory: 'file:///documents/',
  copyAsync: jest.fn(),
  makeDirectoryAsync: jest.fn(),
  moveAsync: jest.fn(),
}));
jest.mock('expo-image-manipulator', () => ({}));
jest.mock('@/services/device/devicePermissions', () => ({ askForCamera: async () => mockPhone.granted }));
jest.mock('expo-camera', () => ({
  CameraView({ ref, onCameraReady }: { ref: never; onCameraReady: () => void }) {
    const react = jest.requireActual<typeof import('react')>('react');
    react.useImperativeHandle(ref, () => mockPhone);
    react.useEffect(() => onCameraReady());
    return null;
  },
}));

beforeAll(() => initTranslations({ en }, 'en'));
// The first render compiles React Native's components.
jest.setTimeout(120_000);

const press = (name: string) => act(async () => fireEvent.press(screen.getByLabelText(name)));

async function start(granted = true) {
  mockPhone.granted = granted;
  mockPhone.takePictureAsync.mockReset().mockResolvedValue({ uri: 'file:///cache/face.jpg', width: 600 });
  const [camera, alert] = [createRef<CameraHandle>(), jest.fn()];
  render(<CameraModal ref={camera} />);
  const outcome = takeClockPhoto({ alert, explain: async () => {}, openCamera: camera.current?.open }).catch(
    (error: Error) => error.message,
  );
  await act(() => new Promise((done) => setTimeout(done)));
  return { alert, outcome };
}

test('an accepted picture waits in the documents, known by its name alone', async () => {
  const { outcome } = await start();
  await press('Take Photo');
  await press('Retake');
  await press('Take Photo');
  await press('Confirm');
  const photo = await outcome;
  expect(photo).toEqual({ url: expect.stringMatching(/^clock-photo-[^/]+$/), width: 600, height: 800 });
  const to = await locateLocalPhoto(typeof photo === 'string' ? '' : photo.url);
  expect(to).toMatch(/^file:\/\/\/documents\/kept\/clock\/clock-photo-.+\.jpg$/);
  const copy = jest.mocked(copyAsync).mock.lastCall?.[0];
  expect(copy?.from).toBe('file:///cache/face.jpg');
  expect(moveAsync).toHaveBeenCalledWith({ from: copy?.to, to });
});

test('closing the camera on a picture cancels in silence', async () => {
  const { alert, outcome } = await start();
  await press('Take Photo');
  await press('Close');
  expect([await outcome, alert.mock.calls]).toEqual(['canceled', []]);
});

test('a camera that fails or is refused stops the event and says so', async () => {
  const failing = await start();
  mockPhone.takePictureAsync.mockRejectedValue(new Error('busy'));
  await press('Take Photo');
  expect([await failing.outcome, failing.alert.mock.calls[0][0]]).toEqual(['busy', 'Image Upload Failed']);

  const refused = await start(false);
  expect([await refused.outcome, refused.alert.mock.calls[0][0]]).toEqual([
    'insufficient_permissions',
    'Insufficient Permissions',
  ]);
});
