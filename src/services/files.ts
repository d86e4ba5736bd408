import {
  cacheDirectory,
  copyAsync,
  deleteAsync,
  downloadAsync,
  EncodingType,
  writeAsStringAsync,
} from 'expo-file-system/legacy';
import { shareAsync } from 'expo-sharing';
import type { FileRecord } from '@/domain/records/file';

/** Where a file lies on this device once it was fetched: always the same place. */
export function getFilePath({ id, name, ext }: FileRecord): string {
  const safeName = name.replace(/\s/g, '_').replace(/[^\w-]/g, '');
  return `${cacheDirectory}${safeName}-${id.slice(0, 4)}.${ext || 'txt'}`;
}

/** Brings a file to this device. Answers with its path. */
export async function downloadFile(file: FileRecord): Promise<string> {
  const path = getFilePath(file);
  if (file.base64) await writeAsStringAsync(path, file.base64, { encoding: EncodingType.Base64 });
  else if (/^https?:/i.test(file.url)) await fetchFile(file.url, path);
  else await copyAsync({ from: file.url, to: path });
  return path;
}

async function fetchFile(url: string, path: string): Promise<void> {
  const { status } = await downloadAsync(url, path);
  if (status >= 200 && status <= 299) return;
  // What was saved is the server's excuse.
  await deleteAsync(path, { idempotent: true });
  throw new Error(`Download failed with status ${status}`);
}

/** Brings a file to this device and opens the system's share sheet with it. Closing the sheet is no failure. */
export async function shareFile(file: FileRecord, onStart?: () => void, onSaved?: () => void): Promise<void> {
  onStart?.();
  const path = await downloadFile(file);
  onSaved?.();
  await shareAsync(path, { dialogTitle: `Sharing file ${file.name}`, mimeType: file.mimeType || undefined });
}
