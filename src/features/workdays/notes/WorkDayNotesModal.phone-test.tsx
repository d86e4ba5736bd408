import { BottomSheetModal } from '@gorhom/bottom-sheet';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { SheetHost } from '@/components/dialogs/SheetHost';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { uploadFile } from '@/services/files/fileStorage';
import { createStore } from '@/store/createStore';
import { WorkDayNotesModal } from './WorkDayNotesModal';

jest.mock('@/services/files/fileStorage');
jest.mock('@/services/device/permissions', () => ({ checkMediaLibraryPermission: async () => true }));
jest.mock('@/services/files/mediaPicker', () => ({
  openLibrary: async () => [{ uri: 'ladder', width: 4, height: 3, type: 'image' }],
}));

beforeAll(() => initTranslations({ en }, 'en'));
jest.setTimeout(120_000);

test('no drag closes the notes while a picture is on its way, and what is typed stays', async () => {
  // The sheet looks for native views.
  jest.spyOn(console, 'warn').mockReturnValue();
  let arrive = () => {};
  jest.mocked(uploadFile).mockReturnValue(new Promise((end) => (arrive = () => end({ uri: '/up', storagePath: '' }))));
  render(
    <Provider store={createStore()}>
      <AlertProvider>
        <SheetHost>
          <WorkDayNotesModal visible notes="Old" onRequestClose={() => {}} onNotesChange={() => {}} />
        </SheetHost>
      </AlertProvider>
    </Provider>,
  );
  const closesByDrag = () => screen.UNSAFE_getByType(BottomSheetModal).props.enablePanDownToClose;
  const field = await waitFor(() => screen.getByDisplayValue('Old'));
  expect(closesByDrag()).toBe(true);
  fireEvent.press(screen.getByLabelText('Attach'));
  fireEvent.press(await waitFor(() => screen.getByText('Choose Image')));
  await waitFor(() => expect(uploadFile).toHaveBeenCalled());
  expect(closesByDrag()).toBe(false);
  expect(screen.getByDisplayValue('Old')).toBe(field);
  await act(async () => arrive());
  expect(closesByDrag()).toBe(true);
});
