import { cpSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setLogLevel } from 'firebase/app';
import { onValue, ref, set } from 'firebase/database';
import { collection, deleteDoc, doc, onSnapshot, setDoc } from 'firebase/firestore';
import { createConnect } from './client';
import { until } from './expect';
import { startSuiteServer } from './server';

setLogLevel('silent');
const place = mkdtempSync(join(tmpdir(), 'backup-'));
const [folder, backup] = [join(place, 'data'), join(place, 'backup')];
let server = await startSuiteServer(folder);
afterAll(async () => {
  await server.stop();
  rmSync(place, { recursive: true });
});

async function whileStopped(work: () => void): Promise<void> {
  await server.stop();
  work();
  server = await startSuiteServer(folder, server);
}

test('clients take what a restored backup holds, also where they have seen newer', async () => {
  // Who writes shows their own before the server tells of it: another client is the one to watch.
  const [reader, writer] = [await createConnect(server)(), await createConnect(server)()];
  const placesOf = ({ database, firestore }: typeof reader) =>
    [ref(database, `open/${writer.uid}`), collection(firestore, `open/${writer.uid}/list`)] as const;
  const [record, list] = placesOf(writer);
  const [readRecord, readList] = placesOf(reader);
  const seen: { record?: unknown; list?: string } = {};
  onValue(readRecord, (snapshot) => void (seen.record = snapshot.val()));
  onSnapshot(readList, ({ docs }) => void (seen.list = docs.map((one) => `${one.id}${one.get('n')}`).join()));
  const shows = (n: number, documents: string) =>
    until(() => seen.record === n && seen.list === documents, `${documents} instead of ${seen.list}`);

  await Promise.all([set(record, 1), setDoc(doc(list, 'a'), { n: 1 }), setDoc(doc(list, 'b'), { n: 1 })]);
  await whileStopped(() => cpSync(folder, backup, { recursive: true }));
  await Promise.all([set(record, 2), setDoc(doc(list, 'a'), { n: 2 }), setDoc(doc(list, 'c'), { n: 2 })]);
  await deleteDoc(doc(list, 'b'));
  await shows(2, 'a2,c2');

  await whileStopped(() => {
    renameSync(folder, join(place, 'replaced'));
    cpSync(backup, folder, { recursive: true });
  });
  await shows(1, 'a1,b1');
}, 60_000);
