import { createUserWithEmailAndPassword } from 'firebase/auth';
import { onCall } from 'firebase-functions/https';
import { afterAll, beforeAll, vi } from 'vitest';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { authentication } from '../firebase/auth';
import { callFunction } from '../firebase/functions';
import { setServer } from '../server/serverUrl';
import { getListenersManager } from './listenersManager';
import { getSharedListeners } from './sharedListeners';

let server: Awaited<ReturnType<typeof startTestServer>>;
let path: string;

beforeAll(async () => {
  server = await startTestServer(async () => {
    const { database } = await import('../../../backend/functions/shared/firebase');
    return { write: onCall(({ data }) => database.ref(path).set(data)) };
  });
  setServer(server);
  const { user } = await createUserWithEmailAndPassword(authentication(), 'ana@people.test', 'correct horse');
  path = `Pushes/${user.uid}`;
  await callFunction('write', 1);
});
afterAll(() => server.stop());

const subscribe = (callback: (value: unknown) => void) =>
  getSharedListeners().addDatabaseSubscription('timer', path, (snapshot) => snapshot.val(), callback);
const isListening = () => getListenersManager().listenerExists('timer');

test('subscribers share one listener until the last one leaves', async () => {
  const [first, second] = [vi.fn(), vi.fn()];
  const stopFirst = subscribe(first);
  await vi.waitFor(() => expect(first).toHaveBeenCalledWith(1));
  const stopSecond = subscribe(second);
  expect(second).toHaveBeenCalledWith(1);

  stopFirst();
  stopFirst();
  await callFunction('write', 2);
  await vi.waitFor(() => expect(second).toHaveBeenLastCalledWith(2));
  expect(first).toHaveBeenCalledTimes(1);
  stopSecond();
  expect(isListening()).toBe(false);
});

test('after all listeners were removed the next subscriber begins anew, whatever the former ones do', async () => {
  const [former, next] = [vi.fn(), vi.fn()];
  const stopFormer = subscribe(former);
  await vi.waitFor(() => expect(former).toHaveBeenCalledWith(2));
  getListenersManager().removeAllListeners();
  await callFunction('write', 3);

  const stopNext = subscribe(next);
  expect(next).not.toHaveBeenCalled();
  stopFormer();
  await vi.waitFor(() => expect(next.mock.calls).toEqual([[3]]));
  expect(former).toHaveBeenCalledTimes(1);
  stopNext();
});
