import { randomUUID } from 'node:crypto';
import type { DocumentReference, Timestamp } from 'firebase-admin/firestore';
import { PrivacyLevels } from '@/domain/constants';
import { toPortions } from '@/domain/utils/collections';
import { calcSizeOfFiles } from '@/domain/files/files';
import type { FileFolder, FileRecord } from '@/domain/records/file';
import { deleteFolder, setDownloadToken } from '../companies/files';
import { companyStands } from '../days/dayLists';
import { onPrivacyWritten } from '../shared/events';
import { collection, firestore } from '../shared/firebase';
import { fewAtOnce } from '../shared/turns';

const foldersOf = (pin: string) => collection<FileFolder>(`CompanyFileFolders/${pin}/FileFolders`);

export const filesOf = (pin: string) => collection<FileRecord>(`CompanyFiles/${pin}/Files`);

const storageUsedOf = (pin: string) => collection<{ bytes: number }>('StorageUsed').doc(pin);

const AT_ONCE = 200;

/** Files carry their folder's privacy, by which members find them, and go with the folder. */
export const folderWritten = onPrivacyWritten(
  'CompanyFileFolders/{pin}/FileFolders/{id}',
  async ({ params: { pin, id }, data }) => {
    if (data?.before.get('privacy') === data?.after.get('privacy') || !(await companyStands(pin))) return;
    if (!data?.after.exists) return deleteContents(pin, id);
    while (await copyPrivacy(pin, id, data.before.createTime));
    if (data.after.get('privacy') === PrivacyLevels.ADMIN) await renewAddresses(pin, id);
  },
);

/**
 * Anybody may make a deleted folder anew, so files become public only by a change of the very folder that held them: the
 * one that was created at `changed`. Tells whether any were wrong.
 */
function copyPrivacy(pin: string, id: string, changed: Timestamp | undefined): Promise<boolean> {
  return firestore.runTransaction(async (transaction) => {
    const folder = await transaction.get(foldersOf(pin).doc(id));
    const privacy = folder.data()?.privacy;
    const isSame = changed !== undefined && folder.createTime?.toMillis() === changed.toMillis();
    if (!privacy || (privacy === PrivacyLevels.PUBLIC && !isSame)) return false;
    // There may be thousands, each with an address.
    const files = await transaction.get(filesOf(pin).where('parent', '==', id).select('privacy'));
    const wrong = files.docs.filter((file) => file.data().privacy !== privacy).slice(0, AT_ONCE);
    const others = wrong.length > 0 ? await transaction.getAll(...wrong.map(({ ref }) => ref)) : [];
    const isHidden = privacy !== PrivacyLevels.PUBLIC;
    for (const file of others) {
      transaction.update(file.ref, isHidden ? { privacy, url: renewed(file.data()?.url) } : { privacy });
    }
    return others.length > 0;
  });
}

const TOKEN = /(?<=[?&]token=)[\w-]+/;

const renewed = (url = '') => url.replace(TOKEN, randomUUID());

/** Whoever has a download address needs no other right. From now on only those count that the hidden records name. */
async function renewAddresses(pin: string, id: string): Promise<void> {
  const { docs } = await filesOf(pin).where('parent', '==', id).get();
  await fewAtOnce(docs, async (file) => {
    const { ref, url = '', privacy } = file.data();
    const [token] = TOKEN.exec(url) ?? [];
    if (ref && token && privacy === PrivacyLevels.ADMIN) await setDownloadToken(ref, token);
  });
}

/**
 * A folder that is made anew meanwhile keeps its new files, and may yet get records of others that are uploaded already:
 * objects without a record are left to the nightly upkeep. The others go before their records, which guard them.
 */
async function deleteContents(pin: string, id: string): Promise<void> {
  const [{ docs }, { createTime: again }] = [
    await filesOf(pin).where('parent', '==', id).get(),
    await foldersOf(pin).doc(id).get(),
  ];
  const old = docs.filter(({ createTime }) => !again || createTime < again);
  const ids = new Set(old.map((file) => file.id));
  await deleteFolder(`CompanyFiles/${pin}/${id}/`, (fileId) => ids.has(fileId));
  for (const some of toPortions(old, AT_ONCE)) await deleteRecords(pin, some);
}

/** With the room that they took. */
function deleteRecords(pin: string, files: readonly { ref: DocumentReference<FileRecord> }[]): Promise<void> {
  return firestore.runTransaction(async (transaction) => {
    const stored = await transaction.getAll(...files.map(({ ref }) => ref));
    const used = await transaction.get(storageUsedOf(pin));
    const bytes = (used.data()?.bytes ?? 0) - calcSizeOfFiles(stored.flatMap((file) => file.data() ?? []));
    for (const { ref } of files) transaction.delete(ref);
    transaction.set(used.ref, { bytes: Math.max(0, bytes) });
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
