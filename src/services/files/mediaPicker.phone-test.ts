import { ImageManipulator } from 'expo-image-manipulator';
import { launchImageLibraryAsync } from 'expo-image-picker';
import { openLibrary } from './mediaPicker';

jest.mock('expo-image-manipulator', () => ({ ImageManipulator: { manipulate: jest.fn() }, SaveFormat: {} }));
jest.mock('expo-image-picker', () => ({
  launchImageLibraryAsync: jest.fn(),
  VideoExportPreset: {},
}));

test('photos are handed on with at most 1600 pixels on their longer side, in a format that browsers show', async () => {
  const resize = jest.fn(({ width = 1200, height = 1200 }) => ({
    renderAsync: async () => ({ saveAsync: async () => ({ width, height, uri: 'small' }) }),
  }));
  jest.mocked(ImageManipulator.manipulate).mockReturnValue({ resize } as never);
  const photo = (width: number, height: number, uri = 'taken.jpg') => ({ width, height, uri, type: 'image' });
  const assets = [photo(4000, 3000), photo(3000, 4000), photo(1600, 900), photo(1200, 800, 'taken.heic')];
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets } as never);

  expect(await openLibrary({ kind: 'image', limit: 5 })).toEqual([
    { width: 1600, height: 1200, uri: 'small', type: 'image' },
    { width: 1200, height: 1600, uri: 'small', type: 'image' },
    { width: 1600, height: 900, uri: 'taken.jpg', type: 'image' },
    { width: 1200, height: 1200, uri: 'small', type: 'image' },
  ]);
});

test('a form hears of photos while the phone still reads them', async () => {
  const onChosen = jest.fn();
  jest.mocked(launchImageLibraryAsync).mockReturnValue(new Promise(() => {}));
  void openLibrary({ kind: 'image', limit: 5, onChosen });
  expect(onChosen).toHaveBeenCalled();
});
