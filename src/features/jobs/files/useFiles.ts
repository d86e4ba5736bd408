import { useEffect, useMemo, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import type { RunningUpload } from '@/components/media/uploadProgress';
import { PrivacyLevels } from '@/domain/constants';
import { buildFilesDir, renameDuplicateFileNames } from '@/domain/files/files';
import { alertCommonError } from '@/domain/platform/alerts';
import type { FileRecord } from '@/domain/records/file';
import { t } from '@/i18n';
import { requireConnection } from '@/services/server/saveOnline';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin as selectIsAdmin } from '@/store/selectors';
import { listenToFiles, listenToFolder } from '../listeners/files';
import { confirmDeleteFilesAlert, handleFileUploadError } from '../operations/fileAlerts';
import { deleteFilesThunk, storeFilesThunk } from '../operations/files';
import { pickFiles } from '../operations/pickFiles';
import { uploadFiles } from '../operations/transfer';

/** The files of a folder, the newest first, and what adds and deletes them. */
export function useFiles(parent: string, fileLimit?: number) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { pin } = useAppSelector(getCompany);
  const addFilesLoading = useAppSelector((state) => state.files.addFiles.loading);
  const deleteFilesLoading = useAppSelector((state) => state.files.deleteFiles.loading);
  const [uploadTasks, setUploadTasks] = useState<RunningUpload[]>([]);
  const folder = useFolder(pin, parent, fileLimit);
  const { files } = folder;

  const upload = async () => {
    let isRunning = true;
    try {
      const picked = await pickFiles(parent);
      if (picked.length === 0) return [];
      // Offline an upload would keep trying behind its overlay.
      await requireConnection();
      // After one failure the others may still start.
      const onTask = (task: RunningUpload) => isRunning && setUploadTasks((tasks) => [...tasks, task]);
      return await uploadFiles(renameDuplicateFileNames(picked, files), buildFilesDir(pin, parent), onTask);
    } finally {
      isRunning = false;
      setUploadTasks([]);
    }
  };
  const addFiles = async () => {
    try {
      const uploaded = await upload();
      if (uploaded.length > 0 && !(await dispatch(storeFilesThunk(parent, uploaded)))) throw new Error('not-stored');
    } catch (error) {
      handleFileUploadError(error, t, alert);
    }
  };
  const deleteFiles = async (ids: readonly string[]) => {
    if (ids.length === 0) return;
    try {
      await confirmDeleteFilesAlert(ids.length > 1, alert, t);
    } catch {
      return;
    }
    const records = ids.flatMap((id) => files.find((file) => file.id === id) ?? []);
    if (!(await dispatch(deleteFilesThunk(parent, records)))) alertCommonError(alert, t);
  };

  return { ...folder, addFiles, addFilesLoading, deleteFiles, deleteFilesLoading, uploadTasks };
}

/** Which files are selected, as the toolbar takes it. A file that leaves the list leaves the selection. */
export function useFileSelection(files: readonly FileRecord[]) {
  const [ids, setSelectedFiles] = useState<string[]>([]);
  const [selectOnly, setSelectOnly] = useState(false);
  const selectedFiles = useMemo(() => ids.filter((id) => files.some((file) => file.id === id)), [ids, files]);
  return { selectedFiles, setSelectedFiles, selectOnly, setSelectOnly };
}

const none: FileRecord[] = [];

function useFolder(pin: string, folderId: string, limit?: number) {
  const isAdmin = useAppSelector(selectIsAdmin);
  const [records, setRecords] = useState<FileRecord[]>();
  const [stored, setStored] = useState<PrivacyLevels>();
  const [reloads, setReloads] = useState(0);

  useEffect(() => {
    if (!pin) return undefined;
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
