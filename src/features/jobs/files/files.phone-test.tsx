import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { getDocumentAsync } from 'expo-document-picker';
import { File } from 'expo-file-system';
import { getInfoAsync } from 'expo-file-system/legacy';
import { shareAsync } from 'expo-sharing';
import { Platform } from 'react-native';
import { Provider } from 'react-redux';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import { pickFiles } from '../operations/pickFiles';
import { FilesCarousel } from './FilesCarousel';

jest.mock('react-native-webview', () => ({ WebView: 'WebView' }));
jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));
jest.mock('expo-intent-launcher', () => ({}));
jest.mock('expo-sharing', () => ({ shareAsync: jest.fn(async () => {}) }));
jest.mock('expo-file-system/legacy', () => ({ cacheDirectory: 'file:///cache/', getInfoAsync: jest.fn() }));

beforeAll(() => initTranslations({ en }, 'en'));
// The first render compiles React Native's components.
jest.setTimeout(120_000);

test('iPhones show a file that is tapped, and offer one that they cannot show to other apps', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  jest.mocked(getInfoAsync).mockImplementation(async (uri) => ({ exists: true, uri }) as never);
  const created = '2024-03-05T10:00:00Z';
  const files = [
    { id: 'drawing', name: 'roof', ext: 'dwg', url: '', created },
    { id: 'report', name: 'report', ext: 'pdf', url: '', created },
    { id: 'notes', name: 'notes', ext: 'txt', url: '', created },
  ];
  const notes = new File('file:///cache/notes-note.txt');
  notes.create({ intermediates: true });
  notes.write('Küche');
  render(
    <Provider store={createStore()}>
      <FilesCarousel files={files} />
    </Provider>,
  );
  fireEvent.press(screen.getByText('roof'));
  await waitFor(() => expect(shareAsync).toHaveBeenCalledWith('file:///cache/roof-draw.dwg'));
  fireEvent.press(screen.getByText('report'));
  const page = await waitFor(() => screen.UNSAFE_getByType('WebView' as never), { timeout: 60_000 });
  expect(page.props.source).toEqual({ uri: 'file:///cache/report-repo.pdf' });
  fireEvent.press(screen.getByText('notes'));
  await waitFor(() => expect(page.props.source.uri).toMatch(/txt$/));
  // Without the mark of UTF-8, an umlaut would be two letters.
  expect(Buffer.from(new File(page.props.source.uri).bytesSync()).toString()).toBe('\uFEFFKüche');
  expect(shareAsync).toHaveBeenCalledTimes(1);
});

test('a second press on the button that adds files chooses none', async () => {
  const refusal = Object.assign(new Error('Call rejected'), { code: 'ERR_PICKING_IN_PROGRESS' });
  jest.mocked(getDocumentAsync).mockRejectedValueOnce(refusal);
  expect(await pickFiles('jobs')).toEqual([]);
});
