import {
  cacheDirectory,
  copyAsync,
  createDownloadResumable,
  deleteAsync,
  EncodingType,
  FileSystemSessionType,
  getContentUriAsync,
  getInfoAsync,
  moveAsync,
  writeAsStringAsync,
} from 'expo-file-system/legacy';
import { startActivityAsync } from 'expo-intent-launcher';
import { shareAsync } from 'expo-sharing';
import { Platform } from 'react-native';
import { getFileNameAndExt } from '@/domain/files/files';
import { generateUid } from '@/domain/utils/ids';
import type { FileRecord } from '@/domain/records/file';
import { unlessOpen } from './systemWindow';

/** Where a file lies on this device once it was fetched: always the same place. Records come from others, too. */
export function getFilePath({ id, name, ext }: FileRecord): string {
  const safeName = name.replace(/\s/g, '_').replace(/[^\w-]/g, '');
  return `${cacheDirectory}${safeName}-${id.slice(0, 4).replace(/\W/g, '')}.${ext.replace(/[^\w.]/g, '') || 'txt'}`;
}

/** Brings a file to this device. Answers with its path. */
export async function downloadFile(file: FileRecord, onStart?: () => void): Promise<string> {
  onStart?.();
  const path = getFilePath(file);
  // Only a whole file gets the name under which it is found again.
  const part = `${path}.${generateUid(2)}`;
  try {
    await saveFile(file, part);
    await moveAsync({ from: part, to: path });
  } catch (error) {
    await deleteAsync(part, { idempotent: true });
    throw error;
  }
  return path;
}

/** Brings a file to this device and opens the system's share sheet with it. Closing the sheet is no failure. */
export async function shareFile(file: FileRecord, onStart?: () => void, onSaved?: () => void): Promise<void> {
  const path = await downloadFile(file, onStart);
  onSaved?.();
  await unlessOpen(
    shareAsync(path, { dialogTitle: `Sharing file ${file.name}`, mimeType: file.mimeType || undefined }),
  );
}

/**
 * Lets the user see a file, which is fetched once only. Android and, for rare types, iPhones have an app chosen for it. What an
 * iPhone can show by itself the app has to: then it answers with its path.
 */
export async function openFile(file: FileRecord, onStart?: () => void): Promise<string | undefined> {
  const held = await getInfoAsync(getFilePath(file));
  const path = held.exists ? held.uri : await downloadFile(file, onStart);
  const type = file.mimeType || undefined;
  if (Platform.OS === 'ios') {
    if (SHOWN_BY_IPHONES.test(path)) return path;
    await offerFile(path);
    return undefined;
  }
  const data = await getContentUriAsync(path);
  await unlessOpen(startActivityAsync('android.intent.action.VIEW', { data, type, flags: MAY_READ })).catch(() => {
    throw new Error('No app associated with this mime type');
  });
  return undefined;
}

/** Lets the user hand a file of this device to another app. */
export const offerFile = (path: string): Promise<void> => unlessOpen(shareAsync(path));

const SHOWN_BY_IPHONES =
  /\.(pdf|txt|csv|rtf|docx?|xlsx?|pptx?|jpe?g|png|gif|heic|heif|webp|tiff?|bmp|mp4|m4v|mov|mp3|m4a|wav)$/i;

/** Android's permission for the app that is chosen. */
const MAY_READ = 1;

/** Hands over a file that the server has made. */
export function downloadBase64(
  fileName: string,
  base64: string,
  mimeType: string,
  onStart?: (file: FileRecord) => void,
  onSaved?: () => void,
): Promise<void> {
  const named = getFileNameAndExt(fileName);
  const file: FileRecord = { id: generateUid(), ...named, url: '', base64, mimeType, size: '0', parent: '0' };
  return shareFile(file, () => onStart?.(file), onSaved);
}

async function saveFile({ base64, url }: FileRecord, path: string): Promise<void> {
  if (base64) return writeAsStringAsync(path, base64, { encoding: EncodingType.Base64 });
  if (!/^https?:/i.test(url)) return copyAsync({ from: url, to: path });
  // What iPhones fetch in the background never fails: without a connection it goes on waiting. So does Android with a plain
  // download that breaks off midway.
  const answer = await createDownloadResumable(url, path, {
    sessionType: FileSystemSessionType.FOREGROUND,
  }).downloadAsync();
  const status = answer?.status ?? 0;
  // What was saved is the server's excuse.
  if (status < 200 || status > 299) throw new Error(`Download failed with status ${status}`);
}
