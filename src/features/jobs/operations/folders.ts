import { doc, type Transaction } from 'firebase/firestore';
import { PrivacyLevels } from '@/domain/constants';
import { addToCount } from '@/domain/files/files';
import { timeOfCreation } from '@/services/firebase/serverTime';
import { removeDocument, saveDocument } from '@/services/server/saveDocument';
import { saveOnline } from '@/services/server/saveOnline';
import { transact } from '@/services/server/transact';
import { foldersOf, type StoredFolder } from '../references';
import { getJob } from './readJobs';

export type FolderFields = Partial<Pick<StoredFolder, 'name' | 'privacy'>>;

/** Saves a folder as its form holds it. `opened` is how the form began, null for a new one. */
export async function saveFolder(
  pin: string,
  folderId: string,
  fields: Pick<StoredFolder, 'name' | 'privacy'>,
  opened: Pick<StoredFolder, 'name' | 'privacy'> | null,
): Promise<void> {
  const edited = { ...fields, updated: timeOfCreation(), ...(opened ? {} : { numberOfFiles: 0 }) };
  await saveDocument(doc(foldersOf(pin), folderId), edited, opened);
}

/** Changes who sees a folder. That of a job begins to exist with it. */
export async function updateFolder(
  pin: string,
  folderId: string,
  fields: FolderFields,
  isOfJob = false,
): Promise<void> {
  const change = async (transaction: Transaction) => {
    const folder = await readFolder(transaction, pin, folderId);
    if (!folder && !isOfJob) await requireJob(pin, folderId);
    writeFolder(transaction, pin, folderId, folder, fields, 0);
  };
  await saveOnline(() => transact(change));
}

/** Only the folder of a job begins by being written to. Any other that is missing was deleted, and does not come back. */
export async function requireJob(pin: string, folderId: string): Promise<void> {
  if (!(await getJob(pin, folderId))) throw new Error('folder-not-found');
}

/** The server deletes the files after it. */
export async function deleteFolder(pin: string, folderId: string): Promise<void> {
  await removeDocument(doc(foldersOf(pin), folderId));
}

export async function readFolder(
  transaction: Transaction,
  pin: string,
  folderId: string,
): Promise<StoredFolder | undefined> {
  return (await transaction.get(doc(foldersOf(pin), folderId))).data();
}

/** Lays fields and a changed number of files over a folder. */
export function writeFolder(
  transaction: Transaction,
  pin: string,
  folderId: string,
  folder: StoredFolder | undefined,
  fields: FolderFields,
  change: number,
): void {
  const numberOfFiles = addToCount(folder?.numberOfFiles ?? 0, change);
  const written = { numberOfFiles, updated: timeOfCreation(), ...fields };
  const reference = doc(foldersOf(pin), folderId);
  if (folder) transaction.update(reference, written);
  else transaction.set(reference, { privacy: PrivacyLevels.PUBLIC, ...written });
}
