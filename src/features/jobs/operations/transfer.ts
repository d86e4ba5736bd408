import type { UploadTask } from 'firebase/storage';
import type { FileRecord } from '@/domain/records/file';
import { deleteFile, uploadFileWithProgress } from '@/services/files/fileStorage';

/** Stores the contents of picked files. The running tasks show how far they are; one failure fails all. */
export function uploadFiles(
  files: readonly FileRecord[],
  folder: string,
  onTask?: (task: UploadTask) => void,
): Promise<FileRecord[]> {
  return Promise.all(
    files.map(async (file) => {
      const upload = { path: file.url, folder, metadata: { id: file.id } };
      const { downloadUrl, snapshot } = await uploadFileWithProgress(upload, onTask);
      const { fullPath, size, timeCreated } = snapshot.metadata;
      return { ...file, ref: fullPath, url: downloadUrl, size: String(size ?? file.size), created: timeCreated };
    }),
  );
}

/** What cannot be deleted stays behind: no record leads to it any more. */
export async function deleteFilesFromStorage(files: readonly FileRecord[]): Promise<void> {
  await Promise.allSettled(files.map(({ ref }) => ref && deleteFile(ref)));
}
