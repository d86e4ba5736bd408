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

test('a list that changes on and on is taken over a few times a second, and nothing of it is lost', async () => {
  const deliveries: ReadonlyMap<string, unknown>[] = [];
  const { currentUser } = authentication();
  const stop = addChildrenListener('list', ref(database(), `Pushes/${currentUser?.uid}`), (children) => {
    deliveries.push(children);
  });
  const expectLast = (expected: object) =>
    vi.waitFor(() => expect(Object.fromEntries(deliveries.at(-1) ?? [])).toMatchObject(expected), 20_000);

  await callFunction('write', { a: { n: 0 }, b: { n: 0 } });
  const begin = performance.now();
  for (let n = 1; n <= 60; n++) await callFunction('write', { [n % 2 ? 'a' : 'b']: { n } });
  await expectLast({ a: { n: 59 }, b: { n: 60 } });
  expect(deliveries.length).toBeLessThan(12 + (performance.now() - begin) / 250);

  // The list hears of it only once.
  await callFunction('write', { a: null });
  await callFunction('write', { a: { n: 61 } });
  await expectLast({ a: { n: 61 } });
  stop();
});
