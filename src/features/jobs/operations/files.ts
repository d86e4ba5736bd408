import { doc, type Transaction } from 'firebase/firestore';
import { PrivacyLevels } from '@/domain/constants';
import { extractError, isPermissionDenied } from '@/domain/utils/errors';
import { addToCount, calcSizeOfFiles } from '@/domain/files/files';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import type { FileRecord } from '@/domain/records/file';
import { saveDocument } from '@/services/server/saveDocument';
import { requireConnection } from '@/services/server/saveOnline';
import { saveSurely } from '@/services/server/saveSurely';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { filesOf, storageUsedOf } from '../references';
import { type FolderFields, readFolder, requireJob, writeFolder } from './folders';
import { deleteFilesFromStorage } from './transfer';

type Files = readonly FileRecord[];

/**
 * Puts uploaded files into a folder. Files that are there already, after a try without an answer, count once.
 * `isOfJob` is for a job that is not stored yet. Where the folder was deleted meanwhile, a job's begins anew, as private as it was
 * shown.
 */
export async function storeFiles(
  pin: string,
  folderId: string,
  files: Files,
  fields: FolderFields = {},
  isOfJob = false,
  shownPrivacy: PrivacyLevels = PrivacyLevels.PUBLIC,
) {
  await saveSurely(async (transaction) => {
    const { folder, bytes, stored } = await readAll(transaction, pin, folderId, files);
    if (!folder && !isOfJob) await requireJob(pin, folderId);
    const added = files.filter(({ id }) => !stored.has(id));
    const privacy = fields.privacy ?? folder?.privacy ?? shownPrivacy;
    for (const file of added) {
      transaction.set(doc(filesOf(pin), file.id), withoutUndefined({ ...file, parent: folderId, privacy }));
    }
    writeFolder(transaction, pin, folderId, folder, folder ? fields : { ...fields, privacy }, added.length);
    transaction.set(storageUsedOf(pin), { bytes: addToCount(bytes, calcSizeOfFiles(added)) });
  });
}

/** Takes files out of a folder. Their contents go first: the records are what guards them. */
export async function deleteFiles(pin: string, folderId: string, files: Files, fields: FolderFields = {}) {
  await requireConnection();
  await deleteFilesFromStorage(files);
  await saveSurely(async (transaction) => {
    const { folder, bytes, stored } = await readAll(transaction, pin, folderId, files);
    const gone = files.filter(({ id }) => stored.has(id));
    for (const { id } of gone) transaction.delete(doc(filesOf(pin), id));
    // A folder that was deleted meanwhile stays so.
    if (folder || fields.privacy) writeFolder(transaction, pin, folderId, folder, fields, -gone.length);
    transaction.set(storageUsedOf(pin), { bytes: addToCount(bytes, -calcSizeOfFiles(gone)) });
  });
}

export async function renameFile(pin: string, opened: FileRecord, name: string): Promise<void> {
  await saveDocument(doc(filesOf(pin), opened.id), { name }, { name: opened.name }, { opening: opened });
}

/** `storeFiles` of the active company, of which the store tells. Refused files leave the storage. */
export function storeFilesThunk(parent: string, files: FileRecord[], privacy?: PrivacyLevels): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.ADD_FILES, parent, files });
    try {
      if (!pin) throw new Error('missing_data');
      await storeFiles(pin, parent, files, {}, false, privacy);
      dispatch(forCompany(pin, { type: ActionTypes.ADD_FILES_SUCCESS, parent, files }));
    } catch (error) {
      if (isRefusal(error)) void deleteFilesFromStorage(files);
      dispatch(forCompany(pin, { type: ActionTypes.ADD_FILES_FAILURE, parent, files, error: extractError(error) }));
      throw error;
    }
  };
}

/** `deleteFiles` of the active company, of which the store tells. */
export function deleteFilesThunk(parent: string, files: FileRecord[]): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.DELETE_FILES, parent, files });
    try {
      if (!pin) throw new Error('missing_data');
      await deleteFiles(pin, parent, files);
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_FILES_SUCCESS, parent, files }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_FILES_FAILURE, parent, files, error: extractError(error) }));
      throw error;
    }
  };
}

/** After any other failure the records may have arrived, or may still. */
const isRefusal = (error: unknown): boolean => isPermissionDenied(error) || extractError(error) === 'folder-not-found';

/** A transaction reads everything before it writes. `stored` holds the ids of those files that there are. */
async function readAll(transaction: Transaction, pin: string, folderId: string, files: Files) {
  const [folder, storageUsed, ...records] = await Promise.all([
    readFolder(transaction, pin, folderId),
    transaction.get(storageUsedOf(pin)),
    ...files.map(({ id }) => transaction.get(doc(filesOf(pin), id))),
  ]);
  const stored = new Set(records.filter((record) => record.exists()).map(({ id }) => id));
  return { folder, bytes: storageUsed.data()?.bytes ?? 0, stored };
}
