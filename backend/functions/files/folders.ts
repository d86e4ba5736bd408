import { calcSizeOfFiles } from '@/domain/files/files';
import type { FileFolder, FileRecord } from '@/domain/records/file';
import { deleteFolder } from '../companies/files';
import { companyStands } from '../days/dayLists';
import { onDocumentWritten } from '../shared/events';
import { collection, firestore } from '../shared/firebase';
import { settle } from '../shared/turns';

const foldersOf = (pin: string) => collection<FileFolder>(`CompanyFileFolders/${pin}/FileFolders`);

export const filesOf = (pin: string) => collection<FileRecord>(`CompanyFiles/${pin}/Files`);

const storageUsedOf = (pin: string) => collection<{ bytes: number }>('StorageUsed').doc(pin);

const AT_ONCE = 200;

/** Files carry their folder's privacy, by which members find them, and go with the folder. */
export const folderWritten = onDocumentWritten(
  'CompanyFileFolders/{pin}/FileFolders/{id}',
  async ({ params, data }) => {
    const { pin, id } = params;
    if (data?.before.get('privacy') === data?.after.get('privacy') || !(await companyStands(pin))) return;
    if (await copyPrivacy(pin, id)) return;
    // Without its folder an object is open to every member, so these go first.
    await deleteFolder(`CompanyFiles/${pin}/${id}/`);
    await settle(() => deleteFiles(pin, id));
  },
);

/** False when there is no such folder. */
async function copyPrivacy(pin: string, id: string): Promise<boolean> {
  for (;;) {
    const wrong = await firestore.runTransaction(async (transaction) => {
      const folder = (await transaction.get(foldersOf(pin).doc(id))).data();
      if (!folder) return undefined;
      const { privacy } = folder;
      const files = await transaction.get(filesOf(pin).where('parent', '==', id));
      const others = files.docs.filter((file) => file.data().privacy !== privacy).slice(0, AT_ONCE);
      for (const { ref } of others) transaction.update(ref, { privacy });
      return others.length;
    });
    if (!wrong) return wrong === 0;
  }
}

/** Some records with the room that they took. Tells whether there were any. */
function deleteFiles(pin: string, folder: string): Promise<boolean> {
  return firestore.runTransaction(async (transaction) => {
    const { docs } = await transaction.get(filesOf(pin).where('parent', '==', folder).limit(AT_ONCE));
    if (docs.length === 0) return false;
    const used = await transaction.get(storageUsedOf(pin));
    const bytes = (used.data()?.bytes ?? 0) - calcSizeOfFiles(docs.map((file) => file.data()));
    for (const { ref } of docs) transaction.delete(ref);
    transaction.set(used.ref, { bytes: Math.max(0, bytes) });
    return true;
  });
}

/** Counts the files of every folder and the room that all take. Returns the folders whose count was wrong. */
export function checkFiles(pin: string): Promise<string[]> {
  return firestore.runTransaction(async (transaction) => {
    const [folders, files, used] = await Promise.all([
      transaction.get(foldersOf(pin)),
      transaction.get(filesOf(pin)),
      transaction.get(storageUsedOf(pin)),
    ]);
    const records = files.docs.map((file) => file.data());
    const countIn = (id: string) => records.filter(({ parent }) => parent === id).length;
    const wrong = folders.docs.filter((folder) => folder.data().numberOfFiles !== countIn(folder.id));
    for (const { id, ref } of wrong) transaction.update(ref, { numberOfFiles: countIn(id) });
    const bytes = calcSizeOfFiles(records);
    if ((used.data()?.bytes ?? 0) !== bytes) transaction.set(used.ref, { bytes });
    return wrong.map(({ id }) => id);
  });
}
