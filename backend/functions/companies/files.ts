import { isFailure } from '../shared/firebase';
import { fewAtOnce } from '../shared/turns';

/** The store's library takes long to load, and few calls need it. */
async function bucket() {
  const { getStorage } = await import('firebase-admin/storage');
  return getStorage().bucket();
}

/** All objects of a folder, or those that belong to certain records. */
export async function deleteFolder(prefix: string, isMeant?: (recordId: string) => boolean): Promise<void> {
  const store = await bucket();
  if (!isMeant) return store.deleteFiles({ prefix, force: true });
  const [files] = await store.getFiles({ prefix });
  const meant = files.filter(({ metadata }) => isMeant(String(metadata.metadata?.id)));
  await fewAtOnce(meant, (file) => file.delete({ ignoreNotFound: true }));
}

const AT_ONCE = 20;

/**
 * Photos, pictures and recordings have no folder of their company: only its records know them, by their addresses. People
 * write these records, and may name what belongs to others: `isOurs` tells by who has uploaded it.
 */
export async function deleteFilesIn(
  records: readonly unknown[],
  isOurs: (uploader: string) => Promise<boolean>,
  folders = ['Media', 'ChatMedia', 'recordings', 'CompanyLogos'],
): Promise<void> {
  const address = new RegExp(`(${folders.join('|')})(?:/|%2F)([0-9a-f]{36}-\\d+)`, 'g');
  const addresses = JSON.stringify(records).matchAll(address);
  const names = [...new Set([...addresses].map(([, folder, name]) => `${folder}/${name}`))];
  if (names.length === 0) return;
  const store = await bucket();
  const remove = async (name: string) => {
    try {
      const [{ metadata }] = await store.file(name).getMetadata();
      if (await isOurs(String(metadata?.uploader))) await store.file(name).delete();
    } catch (error) {
      if (!isFailure(error, GONE)) throw error;
    }
  };
  for (let start = 0; start < names.length; start += AT_ONCE) {
    await Promise.all(names.slice(start, start + AT_ONCE).map(remove));
  }
}

const GONE = 404;

/** Ends all earlier download addresses of a file. */
export async function setDownloadToken(name: string, token: string): Promise<void> {
  try {
    await (await bucket()).file(name).setMetadata({ metadata: { firebaseStorageDownloadTokens: token } });
  } catch (error) {
    if (!isFailure(error, GONE)) throw error;
  }
}

const DAY = 86_400_000;

/** Deletes what was stored for a company's folders but got no record, as when an upload broke off. */
export async function deleteLooseFiles(hasRecord: (pin: string, id: string) => Promise<boolean>): Promise<void> {
  const store = await bucket();
  let page: object = { prefix: 'CompanyFiles/', autoPaginate: false, maxResults: AT_ONCE };
  for (;;) {
    const [files, next] = await store.getFiles(page);
    for (const file of files) {
      const { timeCreated = '', metadata } = file.metadata;
      const pin = file.name.split('/')[1] ?? '';
      const isOld = Date.parse(timeCreated) < Date.now() - DAY;
      if (isOld && !(await hasRecord(pin, String(metadata?.id)))) await file.delete({ ignoreNotFound: true });
    }
    if (!next) return;
    page = next;
  }
}
