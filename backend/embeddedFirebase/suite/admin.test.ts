import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { signInWithEmailAndPassword } from 'firebase/auth';
import { deleteApp, initializeApp } from 'firebase-admin/app';
import { getAuth } from 'firebase-admin/auth';
import { getStorage } from 'firebase-admin/storage';
import { createConnect, PROJECT } from './client';
import { startSuiteServer } from './server';

const folder = mkdtempSync(join(tmpdir(), 'admin-'));
// The host of the functions tells firebase-admin where its services are.
const server = await startSuiteServer(folder);
const app = initializeApp({ projectId: PROJECT, storageBucket: `${PROJECT}.appspot.com` });
afterAll(async () => {
  await deleteApp(app);
  await server.stop();
  rmSync(folder, { recursive: true });
});

test('firebase-admin manages accounts', async () => {
  const { auth } = await createConnect(server)();
  const accounts = getAuth(app);
  const { uid } = await accounts.createUser({ email: 'Zoe@people.test', password: 'secret1', displayName: 'Zoe' });
  await accounts.setCustomUserClaims(uid, { team: 'blue' });
  const { user } = await signInWithEmailAndPassword(auth, 'zoe@people.test', 'secret1');
  expect((await user.getIdTokenResult()).claims).toMatchObject({ team: 'blue', name: 'Zoe' });
  expect((await accounts.verifyIdToken(await user.getIdToken())).uid).toBe(uid);
  expect(await accounts.getUserByEmail('zoe@people.test')).toMatchObject({ uid, displayName: 'Zoe' });
  expect((await accounts.listUsers()).users.map((one) => one.uid)).toContain(uid);
  expect(await accounts.generatePasswordResetLink('zoe@people.test')).toMatch(/\/__\/auth\/action\?oobCode=[\w-]+$/);
  await expect(accounts.createUser({ email: 'zoe@people.test' })).rejects.toMatchObject({
    code: 'auth/email-already-exists',
  });

  await accounts.updateUser(uid, { disabled: true });
  await expect(user.getIdToken(true)).rejects.toMatchObject({ code: expect.stringMatching(/disabled|expired/) });
  await accounts.deleteUser(uid);
  await expect(accounts.getUser(uid)).rejects.toMatchObject({ code: 'auth/user-not-found' });
});

test('firebase-admin manages files', async () => {
  const bucket = getStorage(app).bucket();
  const file = bucket.file('Files/a b.txt');
  await file.save('hello', { contentType: 'text/plain', resumable: false, metadata: { metadata: { id: '7' } } });
  expect((await file.getMetadata())[0]).toMatchObject({ size: '5', contentType: 'text/plain', metadata: { id: '7' } });
  expect(String((await file.download())[0])).toBe('hello');
  await bucket.file('Files/c').save('more');
  expect(String((await bucket.file('Files/c').download())[0])).toBe('more');
  expect((await bucket.getFiles({ prefix: 'Files/' }))[0].map(({ name }) => name)).toEqual([
    'Files/a b.txt',
    'Files/c',
  ]);
  await bucket.deleteFiles({ prefix: 'Files/' });
  expect(await file.exists()).toEqual([false]);
});

test('its key opens nothing on the port that others can reach', async () => {
  const headers = { Authorization: 'Bearer owner' };
  const ask = (path: string, method = 'GET') => fetch(`http://127.0.0.1:${server.port}${path}`, { method, headers });
  const statuses = await Promise.all([
    ask(`/identitytoolkit.googleapis.com/v1/projects/${PROJECT}/accounts:batchGet`),
    ask(`/v0/b/${PROJECT}.appspot.com/o`),
    ask(`/storage/v1/b/${PROJECT}.appspot.com/o`),
    ask(`/v1/projects/${PROJECT}/databases/(default)/documents:runQuery`, 'POST'),
    ask('/outbox', 'POST'),
    ask('/Companies.json?format=export'),
  ]);
  expect(statuses.map(({ status }) => status)).toEqual([403, 401, 401, 401, 403, 404]);
});
