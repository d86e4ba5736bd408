/*
 * Joins the live records of one folder with the operations that add and delete its files.
 * `useFolder` does the listening, and the selection, the check for duplicate names and the privacy
 * of new files build on what it returns. Adding goes through picking, the connection check,
 * uploading and storing in that order.
 */
import type { UploadTask } from 'firebase/storage';
import { useEffect, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useWrite } from '@/components/dialogs/useWrite';
import { PrivacyLevels } from '@/domain/constants';
import { buildFilesDir, renameDuplicateFileNames } from '@/domain/files/files';
import type { FileRecord } from '@/domain/records/file';
import { t } from '@/i18n';
import { requireConnection } from '@/services/server/saveOnline';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin as selectIsAdmin } from '@/store/selectors';
import { listenToFiles, listenToFolder } from '../listeners/files';
import { confirmDeleteFilesAlert, handleFileUploadError } from '../operations/fileAlerts';
import { deleteFilesThunk, storeFilesThunk } from '../operations/files';
import { updateFolder } from '../operations/folders';
import { pickFiles } from '../operations/pickFiles';
import { uploadFiles } from '../operations/transfer';
import { useFileSelection } from './useFileSelection';
import { usePrivacySheet } from './usePrivacySheet';

interface FilesOptions {
  /** Only so many of the newest. */
  fileLimit?: number;
  /** Choosing the privacy that is set already closes its sheet. */
  closeOnSame?: boolean;
}

/** The files of a folder, the newest first, with the props of their list, their toolbar and their privacy sheet. */
export function useFiles(parent: string, { fileLimit, closeOnSame }: FilesOptions = {}) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { pin } = useAppSelector(getCompany);
  // Two separate writes, so that adding and deleting each have a busy flag of their own.
  const { busy: addFilesLoading, write: add } = useWrite();
  const { busy: deleteFilesLoading, write: remove } = useWrite();
  const [uploadTasks, setUploadTasks] = useState<UploadTask[]>([]);
  const folder = useFolder(pin, parent, fileLimit);
  const { files, privacy } = folder;
  const sheet = usePrivacySheet({
    privacy,
    closeOnSame,
    save: (chosen) => updateFolder(pin, parent, { privacy: chosen }),
  });

  const upload = async (picked: readonly FileRecord[]) => {
    // Offline an upload would keep trying behind its overlay.
    await requireConnection();
    // Tasks are reported one by one while this closure still holds an old list, so each is
    // appended to the current state.
    const onTask = (task: UploadTask) => setUploadTasks((tasks) => [...tasks, task]);
    return uploadFiles(renameDuplicateFileNames(picked, files), buildFilesDir(pin, parent), onTask);
  };
  const addFiles = async () => {
    const failure = (error: unknown) => handleFileUploadError(error, t, alert);
    const picked = await pickFiles(parent).catch(failure);
    if (!picked?.length) return;
    // The upload runs inside the write, so the busy flag covers sending and storing, and an error
    // in either reaches `failure`.
    await add(async () => dispatch(storeFilesThunk(parent, await upload(picked), privacy)), { failure });
    // Not before they are stored: whoever sees the overlay go may close the page.
    setUploadTasks([]);
  };
  const deleteFiles = async (ids: readonly string[]) => {
    if (ids.length === 0) return;
    // A rejected confirmation means no. It is caught apart from the deletion, whose errors belong
    // to `remove`.
    try {
      await confirmDeleteFilesAlert(ids.length > 1, alert, t);
    } catch {
      return;
    }
    // An id whose file has left the list yields an empty array, which `flatMap` drops.
    const records = ids.flatMap((id) => files.find((file) => file.id === id) ?? []);
    await remove(() => dispatch(deleteFilesThunk(parent, records)));
  };

  const { list, toolbar } = useFileSelection(files, deleteFiles);

  return {
    ...folder,
    uploadTasks,
    list: { ...list, deleteFilesLoading },
    toolbar: {
      ...toolbar,
      addFiles,
      // Before the list is there, a new file could take a name that is in use.
      addFilesLoading: addFilesLoading || folder.loading,
      deleteFilesLoading,
      privacy,
      onChangePrivacy: sheet.open,
    },
    privacySheet: sheet.props,
  };
}

/**
 * One shared array, so that an empty folder does not look like a new list at each render to the
 * memo in `useFileSelection`.
 */
const none: FileRecord[] = [];

function useFolder(pin: string, folderId: string, limit?: number) {
  const isAdmin = useAppSelector(selectIsAdmin);
  const [records, setRecords] = useState<FileRecord[]>();
  const [stored, setStored] = useState<PrivacyLevels>();
  const [reloads, setReloads] = useState(0);

  // Undefined means not arrived yet. The cleanup goes back to it, so that the files of one folder
  // never show under the next and `loading` is true again. Raising `reloads` runs the same cycle
  // for an unchanged folder.
  useEffect(() => {
    if (!pin) return undefined;
    // A folder without a record or without a privacy counts as public, which also ends the
    // loading.
    const stops = [
      listenToFiles({ pin, folderId, isAdmin, limit }, setRecords),
      listenToFolder(pin, folderId, (folder) => setStored(folder?.privacy ?? PrivacyLevels.PUBLIC)),
    ];
    return () => {
      stops.forEach((stop) => stop());
      setRecords(undefined);
      setStored(undefined);
    };
  }, [pin, folderId, isAdmin, limit, reloads]);

  // Until the folder has answered, an employee is treated as shut out: records that arrive first
  // stay hidden.
  const privacy = stored ?? (isAdmin ? PrivacyLevels.PUBLIC : PrivacyLevels.ADMIN);
  const maySee = isAdmin || privacy === PrivacyLevels.PUBLIC;
  return {
    files: (maySee && records) || none,
    privacy,
    maySee,
    loading: !records || !stored,
    loadFiles: () => setReloads((count) => count + 1),
  };
}
