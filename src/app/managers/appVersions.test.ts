import { createUserWithEmailAndPassword } from 'firebase/auth';
import { doc, getDocFromServer, setDoc } from 'firebase/firestore';
import { authentication } from '@/services/firebase/auth';
import { firestore } from '@/services/firebase/firestore';
import { identity } from '@/services/reporting/identity';
import { setServer } from '@/services/server/serverUrl';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { findUpdate, recordVersion } from './appVersions';

const server = await startTestServer(async () => ({}));
afterAll(server.stop);
setServer(server);
const { user } = await createUserWithEmailAndPassword(authentication(), 'ann@people.test', 'correct horse');

test('notes the version of this platform beside those of others', async () => {
  const record = doc(firestore(), 'UserVersions', user.uid);
  await recordVersion(user.uid, 'ios');
  expect((await getDocFromServer(record)).data()).toEqual({ latestVersion: { ios: identity.version } });
  await setDoc(record, { latestVersion: { ios: '1.0.0', android: '2.0.0' } });
  await recordVersion(user.uid, 'ios');
  const latestVersion = { ios: identity.version, android: '2.0.0' };
  expect((await getDocFromServer(record)).data()).toEqual({ latestVersion });
});

test('asks for an update below the oldest version that the server allows', async () => {
  expect(await findUpdate()).toBeUndefined();
  const { firestore: asServer } = await import('../../../backend/functions/shared/firebase');
  const minimum = asServer.doc('AppVersion/minimumVersion');
  await minimum.set({ version: identity.version, required: true });
  expect(await findUpdate()).toBeUndefined();
  await minimum.set({ version: '20.10.0', required: false });
  expect(await findUpdate()).toBe('advised');
  await minimum.set({ version: '20.10.0', required: true });
  expect(await findUpdate()).toBe('required');
});
