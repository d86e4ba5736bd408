import { createUserWithEmailAndPassword } from 'firebase/auth';
import { ref } from 'firebase/database';
import { onCall } from 'firebase-functions/https';
import { vi } from 'vitest';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { authentication } from '../firebase/auth';
import { database } from '../firebase/database';
import { callFunction } from '../firebase/functions';
import { setServer } from '../server/serverUrl';
import { addChildrenListener } from './realtimeListener';

const server = await startTestServer(async () => {
  const admin = await import('../../../backend/functions/shared/firebase');
  return { write: onCall(({ data, auth }) => admin.database.ref(`Pushes/${auth?.uid}`).update(data)) };
});
afterAll(server.stop);
setServer(server);

test('a list follows every change, and its other children stay the same objects', async () => {
  const { user } = await createUserWithEmailAndPassword(authentication(), 'ana@people.test', 'correct horse');
  let list: Record<string, unknown> = {};
  const stop = addChildrenListener('list', ref(database(), `Pushes/${user.uid}`), (children) => {
    list = Object.fromEntries(children);
  });
  const write = async (changes: object, expected: object) => {
    await callFunction('write', changes);
    await vi.waitFor(() => expect(list).toEqual(expected), 20_000);
  };

  await write({ a: { n: 1 }, b: { n: 1 } }, { a: { n: 1 }, b: { n: 1 } });
  const { a } = list;
  await write({ 'b/n': 2 }, { a, b: { n: 2 } });
  await write({ b: null }, { a });
  await write({ b: { n: 3 } }, { a, b: { n: 3 } });
  expect(list.a).toBe(a);
  stop();
});
