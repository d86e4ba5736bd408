import type { UploadTask } from 'firebase/storage';
import type { FileRecord } from '@/domain/records/file';
import { deleteFile, uploadFileWithProgress } from '@/services/files/fileStorage';

/** Stores the contents of picked files. The running tasks show how far they are; one failure fails all. */
export async function uploadFiles(
  files: readonly FileRecord[],
  folder: string,
  onTask?: (task: UploadTask) => void,
): Promise<FileRecord[]> {
  const uploads = files.map(async (file) => {
    const upload = { path: file.url, folder, metadata: { id: file.id }, isSteady: true };
    const { downloadUrl, snapshot } = await uploadFileWithProgress(upload, onTask);
    const { fullPath, size, timeCreated } = snapshot.metadata;
    return { ...file, ref: fullPath, url: downloadUrl, size: String(size ?? file.size), created: timeCreated };
  });
  try {
    return await Promise.all(uploads);
  } catch (error) {
    // The others get no record either, also those that are still on their way.
    for (const upload of uploads) upload.then((file) => deleteFilesFromStorage([file])).catch(() => {});
    throw error;
  }
}

/** An `uploadFiles` for a form that may be saved again after a failure: what has arrived is not sent twice. */
export function createUploader(): typeof uploadFiles {
  const arrived = new Map<string, FileRecord>();
  return async (files, folder, onTask) => {
    const send = async (file: FileRecord) => {
      for (const uploaded of await uploadFiles([file], folder, onTask)) arrived.set(uploaded.id, uploaded);
    };
    const tries = await Promise.allSettled(files.filter(({ id }) => !arrived.has(id)).map(send));
    const failed = tries.find(({ status }) => status === 'rejected');
    if (failed?.status === 'rejected') throw failed.reason;
    return files.map((file) => ({ ...file, ...arrived.get(file.id), name: file.name }));
  };
}

/** What cannot be deleted stays behind: no record leads to it any more. */
export async function deleteFilesFromStorage(files: readonly FileRecord[]): Promise<void> {
  await Promise.allSettled(files.map(({ ref }) => ref && deleteFile(ref)));
}
