import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { vi } from 'vitest';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer();
afterAll(server.stop);
const { database, firestore } = await import('../shared/firebase');
const { getStorage } = await import('firebase-admin/storage');

const pin = 'company';
beforeAll(() => database.ref(`Companies/${pin}`).set({ pin, owner: 'boss', name: 'Acme' }));

const files = firestore.collection(`CompanyFiles/${pin}/Files`);

test('files follow the privacy of their folder and go with it, with their room', async () => {
  const folder = firestore.doc(`CompanyFileFolders/${pin}/FileFolders/plans`);
  const object = getStorage().bucket().file(`CompanyFiles/${pin}/plans/a-1`);
  await object.save('plan', { metadata: { metadata: { id: 'a' } } });
  await folder.set({ id: 'plans', privacy: 'public', numberOfFiles: 2 });
  await firestore.doc(`StorageUsed/${pin}`).set({ bytes: 100 });
  for (const id of ['a', 'b']) await files.doc(id).set({ id, parent: 'plans', privacy: 'public', size: '30' });
  await files.doc('c').set({ id: 'c', parent: 'other', privacy: 'public', size: '40' });

  const privacies = async () => {
    await server.idle();
    return Object.fromEntries((await files.get()).docs.map((file) => [file.id, file.get('privacy')]));
  };
  await folder.update({ privacy: 'admin' });
  expect(await privacies()).toEqual({ a: 'admin', b: 'admin', c: 'public' });
  await folder.delete();
  expect(await privacies()).toEqual({ c: 'public' });
  expect((await firestore.doc(`StorageUsed/${pin}`).get()).data()).toEqual({ bytes: 40 });
  expect(await object.exists()).toEqual([false]);
});

test('a download address ends when its folder becomes one of admins only', async () => {
  const ann = await server.connect();
  await database.ref(`CompaniesUsers/${pin}/${ann.uid}`).set({ id: ann.uid, name: 'Ann' });
  const folder = firestore.doc(`CompanyFileFolders/${pin}/FileFolders/pay`);
  await folder.set({ privacy: 'public' });
  await server.idle();
  const object = ref(ann.storage, `CompanyFiles/${pin}/pay/slip-1`);
  await uploadBytes(object, new Uint8Array(3), { customMetadata: { id: 'slip', uploader: ann.uid } });
  const url = await getDownloadURL(object);
  await files.doc('slip').set({ id: 'slip', parent: 'pay', privacy: 'public', ref: object.fullPath, url });
  const answers = async () => {
    await server.idle();
    const stored: string = (await files.doc('slip').get()).get('url');
    return Promise.all([url, stored].map(async (address) => (await fetch(address)).status));
  };
  expect(await answers()).toEqual([200, 200]);
  await folder.update({ privacy: 'admin' });
  expect(await answers()).toEqual([403, 200]);
  await folder.delete();
  await server.idle();
});

test.each([
  ['at once', async () => {}],
  ['once its files are gone', server.idle],
])('a folder that comes back as public %s has what was uploaded meanwhile and no hidden old file', async (_, pass) => {
  const folder = firestore.doc(`CompanyFileFolders/${pin}/FileFolders/pay`);
  const object = (id: string) => getStorage().bucket().file(`CompanyFiles/${pin}/pay/${id}-1`);
  for (const id of ['old', 'new']) await object(id).save(id, { metadata: { metadata: { id } } });
  await folder.set({ privacy: 'admin' });
  await files.doc('old').set({ id: 'old', parent: 'pay', privacy: 'admin' });
  await server.idle();
  const seen = new Set<string>();
  const stop = files.where('privacy', '==', 'public').onSnapshot(({ docs }) => docs.forEach(({ id }) => seen.add(id)));

  const back = firestore.batch().set(folder, { privacy: 'public' });
  await folder.delete();
  await pass();
  await back.set(files.doc('new'), { id: 'new', parent: 'pay', privacy: 'public' }).commit();
  await server.idle();
  stop();
  expect(seen).not.toContain('old');
  expect((await files.where('parent', '==', 'pay').get()).docs.map(({ id }) => id)).toEqual(['new']);
  expect([await object('old').exists(), await object('new').exists()]).toEqual([[false], [true]]);
  await folder.delete();
  await server.idle();
});

test('nightly upkeep counts anew and removes what no record leads to', async () => {
  const { checkFiles } = await import('./folders');
  const { cleanUp } = await import('../upkeep');
  await files.doc('d').set({ id: 'd', parent: 'photos', privacy: 'public', size: '5' });
  const folder = firestore.doc(`CompanyFileFolders/${pin}/FileFolders/photos`);
  await folder.set({ id: 'photos', privacy: 'public', numberOfFiles: 7 });
  await server.idle();
  expect([await checkFiles(pin), await checkFiles(pin)]).toEqual([['photos'], []]);
  expect((await folder.get()).get('numberOfFiles')).toBe(1);
  expect((await firestore.doc(`StorageUsed/${pin}`).get()).data()).toEqual({ bytes: 45 });

  const objects = ['d', 'lost'].map((id) => getStorage().bucket().file(`CompanyFiles/${pin}/photos/${id}-1`));
  for (const [index, id] of ['d', 'lost'].entries()) await objects[index]?.save(id, { metadata: { metadata: { id } } });
  const left = async () => Promise.all(objects.map(async (object) => (await object.exists())[0]));
  const run = () => cleanUp.run({ scheduleTime: new Date().toISOString() });
  await run();
  expect(await left()).toEqual([true, true]);
  vi.useFakeTimers({ now: Date.now() + 25 * 3_600_000, toFake: ['Date'] });
  await run();
  vi.useRealTimers();
  expect(await left()).toEqual([true, false]);
});
