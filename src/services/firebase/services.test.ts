import { createUserWithEmailAndPassword } from 'firebase/auth';
import { ref, set } from 'firebase/database';
import { doc, getDocFromServer, setDoc } from 'firebase/firestore';
import { getMetadata, ref as fileRef } from 'firebase/storage';
import { onCall } from 'firebase-functions/https';
import { afterAll, beforeAll } from 'vitest';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { getStorageUrl, uploadChatMedia, uploadFileWithProgress } from '../files/fileStorage';
import { setServer } from '../server/serverUrl';
import { authentication } from './auth';
import { database } from './database';
import { firestore } from './firestore';
import { callFunction } from './functions';
import { storage } from './storage';

let server: Awaited<ReturnType<typeof startTestServer>>;
let uid: string;

beforeAll(async () => {
  server = await startTestServer(async () => ({ whoAmI: onCall(({ auth }) => auth?.uid) }));
  setServer(server);
  ({ uid } = (await createUserWithEmailAndPassword(authentication(), 'ana@people.test', 'correct horse')).user);
});
afterAll(() => server.stop());

test('both databases and the functions know who is signed in', async () => {
  await set(ref(database(), `DeviceTokens/${uid}/phone`), 'token');
  await expect(set(ref(database(), 'DeviceTokens/somebody/phone'), 'token')).rejects.toThrow('PERMISSION_DENIED');
  const settings = doc(firestore(), 'UserSettings', uid);
  await setDoc(settings, { seen: true });
  expect((await getDocFromServer(settings)).data()).toEqual({ seen: true });
  expect(await callFunction('whoAmI')).toBe(uid);
});

const PICTURE = 'data:image/png;base64,iVBORw0KGgo=';

test('files are stored under names of their own, and found again by name or address', async () => {
  const running: string[] = [];
  const picture = await uploadFileWithProgress({ path: PICTURE }, ({ snapshot }) => running.push(snapshot.state));
  expect(running).toEqual(['running']);
  expect(picture.snapshot.ref.fullPath).toMatch(/^Media\/[0-9a-f]{36}-\d{13}$/);
  expect((await fetch(picture.downloadUrl)).headers.get('content-type')).toBe('image/png');

  const { uri, storagePath } = await uploadChatMedia(PICTURE, 'media1');
  expect(storagePath).toMatch(/^ChatMedia\//);
  expect((await getMetadata(fileRef(storage(), storagePath))).customMetadata).toEqual({
    uid: 'media1',
    uploader: uid,
  });
  const movedAway = uri.replace(server.url, 'https://clock.example');
  expect(await Promise.all([uri, movedAway, storagePath].map(getStorageUrl))).toEqual([uri, uri, uri]);
});

test('an error page is not stored as the file that should be there', async () => {
  await expect(uploadFileWithProgress({ path: `${server.url}/v0/b/gone` })).rejects.toThrow('status 40');
});
