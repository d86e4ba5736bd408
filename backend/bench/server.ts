/** Speed of the start, the store, sign-in and files: `npx tsx backend/bench/server.ts` */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { getBytes, ref, uploadBytes } from 'firebase/storage';
import { openStore } from '../embeddedFirebase/store';
import { createConnect } from '../embeddedFirebase/suite/client';
import { startSuiteServer } from '../embeddedFirebase/suite/server';

const folder = mkdtempSync(join(tmpdir(), 'bench-'));

async function measure(name: string, count: number, unit: string, run: () => Promise<unknown>): Promise<void> {
  const start = performance.now();
  await run();
  const seconds = (performance.now() - start) / 1000;
  console.log(`${name}: ${Math.round(count / seconds).toLocaleString('en')} ${unit} a second`);
}

async function measureStore(): Promise<void> {
  const store = openStore(join(folder, 'store'));
  store.migrate('bench', ['CREATE TABLE bench (id INTEGER PRIMARY KEY, text TEXT NOT NULL)']);
  const write = () => store.write(() => store.statement('INSERT INTO bench (text) VALUES (?)').run('x'.repeat(300)));
  await measure('Records, one commit each', 2_000, 'writes', async () => {
    for (let i = 0; i < 2_000; i++) await write();
  });
  await measure('Records, 20 to a commit', 40_000, 'writes', async () => {
    for (let i = 0; i < 2_000; i++) await Promise.all(Array.from({ length: 20 }, write));
  });
  store.close();
}

async function measureServices(): Promise<void> {
  const start = performance.now();
  const server = await startSuiteServer(join(folder, 'server'));
  console.log(`Empty start with functions: ${Math.round(performance.now() - start)} ms`);
  const connect = createConnect(server);
  const { storage, uid } = await connect();
  await measure('Sign-ups', 20, 'people', () => Promise.all(Array.from({ length: 20 }, connect)));
  const film = new Uint8Array(50_000_000);
  const place = ref(storage, `open/${uid}/film`);
  await measure('Upload', 50, 'MB', () => uploadBytes(place, film));
  await measure('Download', 50, 'MB', () => getBytes(place));
  await server.stop();
}

async function main(): Promise<void> {
  try {
    await measureStore();
    await measureServices();
  } finally {
    rmSync(folder, { recursive: true });
  }
  process.exit(0);
}

void main();
