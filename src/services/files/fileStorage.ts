import { FirebaseError } from 'firebase/app';
import type { UploadTask, UploadTaskSnapshot } from 'firebase/storage';
import { generateUid } from '@/domain/utils/ids';
import { requireWritable } from '../server/writeLock';
import { withFile } from './fileStorageRead';

type Metadata = Record<string, string>;

interface Upload {
  /** Address of the file on this device. */
  path: string;
  folder?: string;
  metadata?: Metadata;
  /** Goes on for minutes after a break. Whoever waits for it needs a way to cancel the task. */
  isSteady?: boolean;
}

/** Stores a file under a name of its own. The running task shows how far it is. */
export async function uploadFileWithProgress(
  { path, folder = 'Media', metadata, isSteady }: Upload,
  onTask?: (task: UploadTask) => void,
): Promise<{ downloadUrl: string; snapshot: UploadTaskSnapshot }> {
  requireWritable();
  return withFile(path, async (file) => {
    const { authentication, getDownloadURL, ref, steadyStorage, storage, uploadBytesResumable } = await load();
    // Right after a start the sign-in is not restored yet.
    await authentication().authStateReady();
    const user = authentication().currentUser;
    // The SDK would wait for ever where it cannot renew the sign-in, which lasts for an hour.
    await user?.getIdToken();
    const customMetadata = { ...metadata, uploader: user?.uid ?? '' };
    const place = ref(isSteady ? steadyStorage() : storage(), `${folder}/${generateUid()}-${Date.now()}`);
    const task = uploadBytesResumable(place, file, { customMetadata });
    endPauses(task);
    onTask?.(task);
    const snapshot = await arrivalOf(task);
    return { downloadUrl: await getDownloadURL(place), snapshot };
  });
}

export async function uploadFile(
  path: string,
  folder?: string,
  metadata?: Metadata,
  isSteady?: boolean,
): Promise<{ uri: string; storagePath: string }> {
  const { downloadUrl, snapshot } = await uploadFileWithProgress({ path, folder, metadata, isSteady });
  return { uri: downloadUrl, storagePath: snapshot.ref.fullPath };
}

export const uploadChatMedia = (path: string, id: string, isSteady = false) =>
  uploadFile(path, 'ChatMedia', { uid: id }, isSteady);

/** The file did not get through, and may do so later. */
export const isLineLost = (error: unknown): boolean =>
  hasCode(error, 'storage/retry-limit-exceeded', 'auth/network-request-failed');

const hasCode = (error: unknown, ...codes: string[]) => error instanceof FirebaseError && codes.includes(error.code);

export async function deleteFile(name: string): Promise<void> {
  requireWritable();
  const { deleteObject, ref, storage } = await load();
  await deleteObject(ref(storage(), name));
}

/** A fresh download address of a stored object, by its name or by an address of it. */
export async function getStorageUrl(address: string): Promise<string> {
  const { getDownloadURL, ref, storage } = await load();
  // The name alone: the address may be from before the server moved.
  const name = /^https?:.*\/v0\/b\/[^/]+\/o\/([^?#]+)/.exec(address)?.[1];
  return getDownloadURL(ref(storage(), name ? decodeURIComponent(name) : address));
}

/** When an answer is lost, the SDK sends a small file again. It is stored by then, and the rules let nobody replace a file. */
async function arrivalOf(task: UploadTask): Promise<UploadTaskSnapshot> {
  try {
    return await task;
  } catch (error) {
    if (!hasCode(error, 'storage/unauthorized')) throw error;
    const { getMetadata } = await load();
    const metadata = await getMetadata(task.snapshot.ref).catch((missing: unknown) => {
      throw isLineLost(missing) ? missing : error;
    });
    return { ...task.snapshot, metadata };
  }
}

/** The SDK doubles its pause at each break, and would have it before every piece from then on, also when they arrive again. */
function endPauses(task: UploadTask): void {
  let furthest = 0;
  task.on('state_changed', ({ bytesTransferred }) => {
    if (bytesTransferred <= furthest) return;
    furthest = bytesTransferred;
    Object.assign(task, { sleepTime: 0 });
  });
}

/** Not before something is stored or shown: the first page has no use for it. */
async function load() {
  const [sdk, { steadyStorage, storage }, { authentication }] = await Promise.all([
    import('firebase/storage'),
    import('../firebase/storage'),
    import('../firebase/auth'),
  ]);
  return { ...sdk, authentication, steadyStorage, storage };
}
