import { type DocumentPickerAsset, getDocumentAsync } from 'expo-document-picker';
import { getFileNameAndExt, getMimeType } from '@/domain/files/files';
import { generateUid } from '@/domain/utils/ids';
import type { FileRecord } from '@/domain/records/file';
import { unlessOpen } from '@/services/files/systemWindow';
import { FILE_TOO_LARGE } from './fileAlerts';

/** As the rules of the storage have it. */
const MAX_BYTES = 200 * 1024 * 1024;

/** Lets the user choose files for a folder. There are none when the picker was closed. */
export async function pickFiles(folderId: string): Promise<FileRecord[]> {
  const picked = await unlessOpen(getDocumentAsync({ multiple: true, copyToCacheDirectory: true, base64: false }));
  const assets = picked?.assets;
  if (assets?.some(({ size }) => size && size > MAX_BYTES)) throw new Error(FILE_TOO_LARGE);
  return filesFromDocumentPickerResponse(assets ?? [], folderId);
}

function filesFromDocumentPickerResponse(
  picked: readonly Pick<DocumentPickerAsset, 'name' | 'uri' | 'size'>[],
  folderId: string,
): FileRecord[] {
  return picked.map(({ name: fileName, uri, size }) => {
    const { name, ext } = getFileNameAndExt(fileName);
    return {
      id: generateUid(),
      name,
      ext,
      mimeType: getMimeType(ext),
      url: uri,
      size: String(size ?? 0),
      parent: folderId,
    };
  });
}
