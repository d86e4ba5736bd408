import { generateUid } from '@/domain/utils/ids';
import type { FileRecord } from '@/domain/records/file';

/** The picture that the viewer shows. */
export interface ImageViewModel {
  url: string;
  width: number;
  height: number;
}

/** A picture as a file to share or download. Its name is the one it was stored under. */
export const pictureFile = ({ url }: ImageViewModel): FileRecord => ({
  id: generateUid(),
  name: pictureName(url),
  ext: 'jpg',
  url,
  size: '',
  mimeType: '',
  parent: '',
});

/** Storage addresses hold the object's path, folders included, as one encoded part. */
export function pictureName(address: string): string {
  const path = decode(address.replace(/[?#].*$/s, ''));
  const name = path.slice(path.lastIndexOf('/') + 1).replace(/\.[a-z\d]+$/i, '');
  return name.replace(/[\\:]|\.{2,}/g, '') || 'image';
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
