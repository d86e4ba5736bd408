import type { UploadTask } from 'firebase/storage';
import type { FileRecord } from '@/domain/records/file';
import { deleteFile, uploadFileWithProgress } from '@/services/files/fileStorage';

type OnTask = (task: UploadTask) => void;

/** Of the six connections that a browser opens to a server, the databases need some. */
const AT_ONCE = 4;

/**
 * Sends files, a few at a time. All tasks soon exist, so that they show how far the whole is; the later ones pause. After a failure
 * or a cancel none goes on.
 */
function sendFiles(files: readonly FileRecord[], folder: string, onTask?: OnTask): Promise<FileRecord>[] {
  const tasks: UploadTask[] = [];
  let isOver = false;
  const goOn = () => {
    const open = tasks.filter(({ snapshot: { state } }) => state === 'running' || state === 'paused');
    for (const task of open.slice(0, AT_ONCE)) task.resume();
  };
  const follow: OnTask = (task) => {
    if (isOver) return void task.cancel();
    tasks.push(task);
    task.pause();
    goOn();
    void task.then(goOn, goOn);
    onTask?.(task);
  };
  const end = () => {
    isOver = true;
    for (const task of tasks) {
      // The SDK cancels no paused one.
      task.resume();
      task.cancel();
    }
  };
  return files.map(async (file) => {
    const upload = { path: file.url, folder, metadata: { id: file.id }, isSteady: true };
    try {
      const { downloadUrl, snapshot } = await uploadFileWithProgress(upload, follow);
      const { fullPath, size, timeCreated } = snapshot.metadata;
      return { ...file, ref: fullPath, url: downloadUrl, size: String(size ?? file.size), created: timeCreated };
    } catch (error) {
      end();
      throw error;
    }
  });
}

/** Stores the contents of picked files. The tasks show how far they are; one failure fails all. */
export async function uploadFiles(
  files: readonly FileRecord[],
  folder: string,
  onTask?: OnTask,
): Promise<FileRecord[]> {
  const uploads = sendFiles(files, folder, onTask);
  try {
    return await Promise.all(uploads);
  } catch (error) {
    // The others get no record either.
    for (const upload of uploads) upload.then((file) => deleteFilesFromStorage([file])).catch(() => {});
    throw error;
  }
}

/** An `uploadFiles` for a form that may be saved again after a failure: what has arrived is not sent twice. */
export function createUploader(): typeof uploadFiles {
  const arrived = new Map<string, FileRecord>();
  return async (files, folder, onTask) => {
    const left = files.filter(({ id }) => !arrived.has(id));
    const uploads = sendFiles(left, folder, onTask).map(async (upload) => {
      const file = await upload;
      arrived.set(file.id, file);
    });
    await Promise.all(uploads).finally(() => Promise.allSettled(uploads));
    return files.map((file) => ({ ...file, ...arrived.get(file.id), name: file.name }));
  };
}

/** What cannot be deleted stays behind: no record leads to it any more. */
export async function deleteFilesFromStorage(files: readonly FileRecord[]): Promise<void> {
  await Promise.allSettled(files.map(({ ref }) => ref && deleteFile(ref)));
}
