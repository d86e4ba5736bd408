import type { UploadTask } from 'firebase/storage';
import { useEffect, useMemo, useReducer, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { PrivacyLevels } from '@/domain/constants';
import { buildFilesDir } from '@/domain/files/files';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isAdmin as selectIsAdmin } from '@/store/selectors/company';
import { getCompany } from '@/store/selectors/getters';
import { listenToFiles, listenToFolder } from '../listeners/files';
import type { FileChanges } from '../operations/addJob';
import { handleFileUploadError } from '../operations/fileAlerts';
import { pickFiles } from '../operations/pickFiles';
import { createUploader } from '../operations/transfer';
import { getDeletedFiles, getShownFiles, noFiles, reduceFiles } from './jobForm';

export type JobFilesControl = ReturnType<typeof useJobFiles>;

/** The files of the job in the editor. Nothing is written before `upload` and the save after it. */
export function useJobFiles(jobId: string, isNew: boolean, visible: boolean) {
  const alert = useAlert();
  const { pin } = useAppSelector(getCompany);
  const isAdmin = useAppSelector(selectIsAdmin);
  const [state, report] = useReducer(reduceFiles, noFiles);
  const [storedPrivacy, setStoredPrivacy] = useState<PrivacyLevels>();
  const [chosenPrivacy, choosePrivacy] = useState<PrivacyLevels>();
  const [uploadTasks, setUploadTasks] = useState<UploadTask[]>([]);
  const [uploadOnce] = useState(createUploader);

  // A new job is followed too: a save that fails halfway leaves files in its folder.
  useEffect(() => {
    if (!visible || !pin) return;
    const stops = [
      listenToFolder(pin, jobId, (folder) => setStoredPrivacy(folder?.privacy)),
      listenToFiles({ pin, folderId: jobId, isAdmin }, (files) => report({ type: 'delivered', files })),
    ];
    return () => stops.forEach((stop) => stop());
  }, [visible, pin, jobId, isAdmin]);

  const mayEdit = isAdmin || isNew || storedPrivacy === PrivacyLevels.PUBLIC;
  return {
    mayEdit,
    files: useMemo(() => getShownFiles(state), [state]),
    privacy: chosenPrivacy ?? storedPrivacy ?? PrivacyLevels.PUBLIC,
    choosePrivacy,
    uploadTasks,
    add: () =>
      pickFiles(jobId).then(
        (files) => report({ type: 'picked', files }),
        (error: unknown) => handleFileUploadError(error, t, alert),
      ),
    remove: (ids: string[]) => report({ type: 'removed', ids }),
    rename: (id: string, name: string) => report({ type: 'renamed', id, name }),

    /** Uploads what is pending. Resolves to what the save has to do to the folder. */
    async upload(): Promise<FileChanges> {
      if (!mayEdit) return {};
      try {
        const onTask = (task: UploadTask) => setUploadTasks((tasks) => [...tasks, task]);
        const files = await uploadOnce(state.pending, buildFilesDir(pin, jobId), onTask);
        return { files, deletedFiles: getDeletedFiles(state), privacy: chosenPrivacy, shownPrivacy: storedPrivacy };
      } finally {
        setUploadTasks([]);
      }
    },
  };
}
