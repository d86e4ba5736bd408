import { currentAddress } from '../files/currentAddress';
import { getInfoAsync } from 'expo-file-system/legacy';
import type { ChatRecording } from '@/domain/records/chat';
import { downloadFile, getFilePath } from '../files/files';

type Recording = Pick<ChatRecording, 'uri' | 'local' | 'name' | 'ext'>;

/** Where a voice message is played from. It is fetched once and found in the cache from then on. */
export async function playablePath({ uri, local, name, ext }: Recording): Promise<string> {
  if (local) return uri;
  const file = { id: name, url: currentAddress(uri), name, ext, mimeType: '', size: '0', parent: '0' };
  const path = getFilePath(file);
  return (await getInfoAsync(path)).exists ? path : downloadFile(file);
}
