import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { setLogLevel } from 'firebase/app';
import { get, onValue, ref, set } from 'firebase/database';
import { collection, doc, getDocsFromServer, onSnapshot, setDoc } from 'firebase/firestore';
import { getBytes, ref as fileRef, uploadBytes } from 'firebase/storage';
import { createConnect, type Address } from './client';
import { until } from './expect';

setLogLevel('silent');
const folder = mkdtempSync(join(tmpdir(), 'kill-'));
let server: ChildProcess | undefined;

async function start(address?: Address): Promise<Address> {
  const file = fileURLToPath(new URL('process.ts', import.meta.url));
  const ports = address ? [String(address.port), String(address.firestorePort)] : [];
  server = spawn(process.execPath, ['--import', 'tsx', file, folder, ...ports], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  for await (const line of server.stdout ?? []) return JSON.parse(String(line));
  throw new Error('The server did not start.');
}

async function kill(): Promise<void> {
  server?.kill('SIGKILL');
  if (server) await once(server, 'exit');
}

afterAll(async () => {
  await kill();
  rmSync(folder, { recursive: true });
});

test('a killed server keeps everything that it confirmed, and its clients come back', async () => {
  const address = await start();
  const connect = createConnect(address);
  const [writer, reader] = [await connect(), await connect()];
  const place = `open/${writer.uid}`;
  const seen = { records: 0, documents: 0 };
  onValue(ref(reader.database, place), (records) => void (seen.records = records.size));
  onSnapshot(collection(reader.firestore, `${place}/list`), ({ size }) => void (seen.documents = size));
  await uploadBytes(fileRef(writer.storage, `${place}/file`), new Uint8Array([1, 2, 3]));

  const ids = Array.from({ length: 600 }, (_, i) => `n${i}`);
  const confirmed = { records: 0, documents: 0 };
  const writes = ids.flatMap((id) => [
    set(ref(writer.database, `${place}/${id}`), id).then(() => confirmed.records++),
    setDoc(doc(writer.firestore, `${place}/list/${id}`), { id }).then(() => confirmed.documents++),
  ]);
  await until(() => confirmed.records > 50 && confirmed.documents > 50, 'the first writes');
  await kill();
  expect(confirmed.records + confirmed.documents).toBeLessThan(writes.length);

  // Clients send again only what was not confirmed, so whatever is missing at the end was lost by the server.
  await start(address);
  await Promise.all(writes);
  await until(() => seen.records === ids.length && seen.documents === ids.length, 'the listeners', 30_000);
  const fresh = await connect();
  expect(Object.keys((await get(ref(fresh.database, place))).val())).toHaveLength(ids.length);
  expect((await getDocsFromServer(collection(fresh.firestore, `${place}/list`))).size).toBe(ids.length);
  expect(new Uint8Array(await getBytes(fileRef(fresh.storage, `${place}/file`)))).toEqual(new Uint8Array([1, 2, 3]));
}, 60_000);
