import { connect } from 'node:http2';
import { initializeApp } from 'firebase-admin/app';
import { FieldPath, FieldValue, Filter, getFirestore } from 'firebase-admin/firestore';
import { openEngine, project } from '../testing/engine';
import { startGrpc } from './grpc';
import { createService } from './service';

const { engine, remove } = openEngine();
const service = createService(engine, (token) => (token === 'owner' ? 'admin' : null));
const { port, stop } = await startGrpc(service, 0);
// The server's libraries look for a cloud machine unless told not to.
Object.assign(process.env, { FIRESTORE_EMULATOR_HOST: `127.0.0.1:${port}`, METADATA_SERVER_DETECTION: 'none' });
const database = getFirestore(initializeApp({ projectId: project }));
const list = database.collection('list');

afterAll(async () => {
  await database.terminate();
  await stop();
  remove();
});

test('server code reads, writes and listens', async () => {
  const batch = database.batch();
  for (let i = 0; i < 6; i++) batch.set(list.doc(`d${i}`), { i, map: { odd: i % 2 === 1 }, rest: -0 });
  await batch.commit();
  await list.doc('d0').update({ i: FieldValue.increment(0.5), when: FieldValue.serverTimestamp() });
  expect((await list.doc('d0').get()).data()).toMatchObject({ i: 0.5, rest: -0 });
  const odd = list.where('map.odd', '==', true).orderBy('i', 'desc').select('i', 'map.odd');
  expect((await odd.get()).docs.map((found) => found.data())[0]).toEqual({ i: 5, map: { odd: true } });
  const some = list.where(
    Filter.or(Filter.where('i', '<', 1), Filter.where(FieldPath.documentId(), '==', list.doc('d4'))),
  );
  expect((await some.get()).docs.map(({ id }) => id)).toEqual(['d0', 'd4']);

  const sizes: number[] = [];
  await new Promise<void>((resolve, reject) => {
    const end = list.where('i', '>', 3).onSnapshot(({ size }) => {
      sizes.push(size);
      if (sizes.length === 1) void list.doc('new').set({ i: 9 });
      else resolve(end());
    }, reject);
  });
  expect(sizes).toEqual([2, 3]);
});

test('a transaction runs again when something that it read has changed', async () => {
  const runs: number[] = [];
  await database.runTransaction(async (transaction) => {
    const { size } = await transaction.get(list.where('late', '==', true));
    if (runs.push(size) === 1) await list.doc('late').set({ late: true });
    transaction.set(list.doc('count'), { size });
  });
  expect(runs).toEqual([0, 1]);
  expect((await list.doc('count').get()).get('size')).toBe(1);
});

test('lists and deletes whatever lies below a place', async () => {
  await database.doc('tree/absent/branch/leaf').set({ n: 1 });
  await database.doc('tree/Z/branch/leaf').set({ n: 1 });
  await database.doc('trees/other').set({ n: 1 });
  const tree = database.collection('tree');
  expect((await tree.listDocuments()).map(({ id }) => id).sort()).toEqual(['Z', 'absent']);
  expect((await tree.doc('Z').listCollections()).map(({ id }) => id)).toEqual(['branch']);
  await database.recursiveDelete(tree);
  expect((await database.listCollections()).map(({ id }) => id)).toEqual(['list', 'trees']);
});

test('what is no request gets its error, and the next one its answer', async () => {
  const client = connect(`http://127.0.0.1:${port}`);
  const call = (method: string, data: Buffer, headers = {}) =>
    new Promise((resolve, reject) => {
      const stream = client.request({
        ':method': 'POST',
        ':path': `/google.firestore.v1.Firestore/${method}`,
        ...headers,
      });
      stream.on('trailers', (trailers) => resolve(trailers['grpc-status'])).on('error', reject);
      stream.on('response', ({ 'grpc-status': status }) => status && resolve(status));
      stream.resume().end(data);
    });
  const frame = (content: string) => Buffer.concat([Buffer.from([0, 0, 0, 0, content.length]), Buffer.from(content)]);
  expect(await call('Commit', frame('\x0a\xff\xff\xff'))).toBe('3');
  expect(await call('Listen', Buffer.from([0, 255, 255, 255, 255]))).toBe('8');
  expect(await call('Nothing', frame(''))).toBe('12');
  expect(await call('PartitionQuery', frame(''))).toBe('12');
  expect(await call('Commit', frame(''), { authorization: 'Bearer false' })).toBe('16');
  expect(await call('Commit', frame(''))).toBe('0');
  client.close();
});
