import { once } from 'node:events';
import { connect, createServer, type AddressInfo, type Socket } from 'node:net';
import { FirebaseError } from 'firebase/app';
import { createUserWithEmailAndPassword } from 'firebase/auth';
import { ref, set } from 'firebase/database';
import { doc, getDocFromServer, setDoc } from 'firebase/firestore';
import { getMetadata, ref as fileRef, type UploadTask } from 'firebase/storage';
import { onCall } from 'firebase-functions/https';
import { afterAll, afterEach, beforeAll, vi } from 'vitest';
import { isStopped } from '@/domain/utils/errors';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { getStorageUrl, isLineLost, uploadChatMedia, uploadFileWithProgress } from '../files/fileStorage';
import { getServerUrl, setServer } from '../server/serverUrl';
import { authentication } from './auth';
import { database } from './database';
import { firestore } from './firestore';
import { callFunction } from './functions';
import { storage } from './storage';

let server: Awaited<ReturnType<typeof startTestServer>>;
let uid: string;

/** All goes through it. Once told so, it stops in the middle of a piece, and whoever listens may break it there. */
const line = createServer((near) => {
  const far = connect(Number(new URL(server.url).port), '127.0.0.1');
  let passed = 0;
  near.on('data', (data) => {
    passed += data.length;
    if (onStop && passed > 1_500_000) onStop(near.pause());
    else far.write(data);
  });
  far.on('data', (data) => (isLost(data) ? near.destroy() : near.write(data))).on('error', () => near.destroy());
  near.on('error', () => {}).on('close', () => far.end());
});
let onStop: ((socket: Socket) => void) | undefined;
let isLost = (_answer: Buffer) => false;

beforeAll(async () => {
  server = await startTestServer(async () => ({ whoAmI: onCall(({ auth }) => auth?.uid) }));
  await once(line.listen(0, '127.0.0.1'), 'listening');
  setServer({ ...server, url: `http://127.0.0.1:${(line.address() as AddressInfo).port}` });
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
  const movedAway = uri.replace(getServerUrl(), 'https://clock.example');
  expect(await Promise.all([uri, movedAway, storagePath].map(getStorageUrl))).toEqual([uri, uri, uri]);
});

test('an error page is not stored as the file that should be there', async () => {
  await expect(uploadFileWithProgress({ path: `${getServerUrl()}/v0/b/gone` })).rejects.toThrow('status 40');
});

const SIZE = 12_000_000;
const FILM = `data:video/mp4;base64,${Buffer.alloc(SIZE, 'film').toString('base64')}`;

/** The line stands still in the middle of a piece, for a minute, and breaks. */
async function uploadHalf() {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const stopped = new Promise<Socket>((resolve) => (onStop = resolve));
  const tasks: UploadTask[] = [];
  const upload = uploadFileWithProgress({ path: FILM, isSteady: true }, (task) => tasks.push(task));
  const socket = await stopped;
  onStop = undefined;
  vi.advanceTimersByTime(60_000);
  socket.destroy();
  return { upload, cancel: () => tasks.forEach((task) => task.cancel()) };
}
afterEach(() => void vi.useRealTimers());

test('a large file goes on after its line breaks, however long the piece was on its way', async () => {
  const { upload } = await uploadHalf();
  const { downloadUrl } = await upload;
  expect(Number((await fetch(downloadUrl)).headers.get('content-length'))).toBe(SIZE);
});

test('a large file arrives however often its line breaks', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const hurry = setInterval(() => vi.advanceTimersByTime(1000), 20);
  let breaks = 0;
  onStop = (socket) => socket.destroy(void breaks++);
  const { downloadUrl } = await uploadFileWithProgress({ path: FILM, isSteady: true });
  onStop = undefined;
  clearInterval(hurry);
  expect(breaks).toBeGreaterThan(10);
  expect((await fetch(downloadUrl)).ok).toBe(true);
});

test('whoever waits for one on a dead line can stop it', async () => {
  const { upload, cancel } = await uploadHalf();
  cancel();
  expect(await upload.catch(isStopped)).toBe(true);
});

test('a file whose answer was lost is stored once, and a refused one is not', async () => {
  let lost = 0;
  isLost = (answer) => answer.includes('"downloadTokens"') && ++lost === 1;
  const { uri, storagePath } = await uploadChatMedia(PICTURE, 'media2');
  expect(lost).toBeGreaterThan(1);
  expect(await getStorageUrl(storagePath)).toBe(uri);
  await expect(uploadChatMedia('data:text/html,Hello', 'media3')).rejects.toThrow('storage/unauthorized');
});

test('a file fails at once where the sign-in has to be renewed, and there is no line', async () => {
  const user = authentication().currentUser!;
  const renew = vi.spyOn(user, 'getIdToken').mockRejectedValue(new FirebaseError('auth/network-request-failed', ''));
  const error = await uploadChatMedia(PICTURE, 'media4').catch((failure: unknown) => failure);
  renew.mockRestore();
  expect(isLineLost(error)).toBe(true);
});
