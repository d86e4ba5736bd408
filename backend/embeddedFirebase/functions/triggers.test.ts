import { onValue, ref, set } from 'firebase/database';
import { doc, setDoc } from 'firebase/firestore';
import { onValueWritten } from 'firebase-functions/database';
import { onDocumentWritten } from 'firebase-functions/firestore';
import { vi } from 'vitest';
import { startTestServer } from '../../functions/shared/testServer';

test('what people write in either database reaches the functions, which write back', async () => {
  const server = await startTestServer(async () => {
    const { database } = await import('../../functions/shared/firebase');
    const tell = (uid: string | undefined, news: object) => database.ref(`Pushes/${uid}`).update(news);
    return {
      devices: onValueWritten('DeviceTokens/{uid}/{id}', ({ params, data }) =>
        tell(params.uid, { device: `${params.id} ${data.before.val()} ${data.after.val()}` }),
      ),
      settings: onDocumentWritten('UserSettings/{uid}', ({ params, data }) =>
        tell(params.uid, { seen: data?.after.get('seen'), before: data?.before.exists }),
      ),
    };
  });
  const { database, firestore, uid, close } = await server.connect();
  let news: unknown;
  onValue(ref(database, `Pushes/${uid}`), (snapshot) => (news = snapshot.val()));

  await set(ref(database, `DeviceTokens/${uid}/phone`), 'one');
  await set(ref(database, `DeviceTokens/${uid}/phone`), 'two');
  await setDoc(doc(firestore, 'UserSettings', uid), { seen: 3 });
  await server.idle();
  await vi.waitFor(() => expect(news).toEqual({ device: 'phone one two', seen: 3, before: false }));
  await close();
  await server.stop();
});
