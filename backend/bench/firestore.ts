/** Speed of Cloud Firestore through the official client: `npx tsx backend/bench/firestore.ts` */
import { fork } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { initializeApp } from 'firebase/app';
import type { Firestore } from 'firebase/firestore';
import { createFirestore } from '../embeddedFirebase/firestore';
import { createEngine, type Engine } from '../embeddedFirebase/firestore/engine';
import { NodeXhr } from '../embeddedFirebase/firestore/testing/xhr';
import { openStore } from '../embeddedFirebase/store';
import { listen } from '../embeddedFirebase/web';

/** It speaks the protocol of browsers and phones, and runs here as well; the build for Node would use gRPC. */
const phonesBuild = 'node_modules/@firebase/firestore/dist/index.rn.js';

const project = 'bench';
const everything = { get: () => true, list: () => true, write: () => true };
const events = { databasePatterns: [], documentPatterns: [], add: () => undefined };

async function main(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  try {
    await measureClients(join(folder, 'clients'));
    await measureQueries(join(folder, 'queries'));
    await measureStart(join(folder, 'start'));
  } finally {
    rmSync(folder, { recursive: true });
  }
}

/** The clients run in a process of their own, as they would on other machines. */
async function measureClients(folder: string): Promise<void> {
  const store = openStore(folder);
  const firestore = createFirestore({ store, rules: everything, events, verify: () => null, project });
  const handlers = [firestore.handle];
  const web = await listen({ host: '127.0.0.1', port: 0, mayCall: () => true, handlers, connect: () => undefined });
  const clients = fork(new URL(import.meta.url), [String(web.port)]);
  await new Promise((resolve) => clients.on('exit', resolve));
  await firestore.stop();
  await web.close();
  store.close();
}

async function runClients(port: number): Promise<void> {
  const sdk: typeof import('firebase/firestore') = await import(new URL(`../../${phonesBuild}`, import.meta.url).href);
  Object.assign(globalThis, { XMLHttpRequest: NodeXhr });
  let count = 0;
  const connect = (): Firestore => {
    const database = sdk.initializeFirestore(initializeApp({ projectId: project }, `client ${++count}`), {});
    sdk.connectFirestoreEmulator(database, '127.0.0.1', port);
    return database;
  };

  const writer = connect();
  const target = sdk.doc(writer, 'news/latest');
  for (const listeners of [1, 200]) {
    let heard = 0;
    for (let i = 0; i < listeners; i++) {
      sdk.onSnapshot(sdk.query(sdk.collection(connect(), 'news'), sdk.where('open', '==', true)), () => void heard++);
    }
    const all = async (rounds: number) => {
      while (heard < rounds * listeners) await new Promise(setImmediate);
    };
    await all(1);
    const times: number[] = [];
    for (let i = 1; i <= 50; i++) {
      const begin = performance.now();
      void sdk.setDoc(target, { text: 'something new', open: true, i });
      await all(i + 1);
      times.push(performance.now() - begin);
    }
    times.sort((a, b) => a - b);
    report(
      `a write reaches ${listeners} other clients`,
      `median ${round(times[25])} ms, worst ${round(times.at(-1))} ms`,
    );
  }

  const database = connect();
  const write = (i: number) => sdk.setDoc(sdk.doc(database, `work/${i}`), record(i));
  await write(0);
  for (const together of [1, 100]) {
    const begin = performance.now();
    for (let i = 0; i < 3000; i += together)
      await Promise.all(Array.from({ length: together }, (_, k) => write(i + k)));
    const rate = Math.round(3000 / ((performance.now() - begin) / 1000));
    report(`acknowledged writes, ${together} at a time`, `${rate} a second`);
  }
}

async function measureQueries(folder: string): Promise<void> {
  const { engine, close } = await openFilled(folder, 50_000, () => 'work');
  const newest = { orderBy: [{ field: { fieldPath: 'age' }, direction: 'DESCENDING' }], limit: 50 };
  const one = { fieldFilter: { field: { fieldPath: 'employeeID' }, op: 'EQUAL', value: { stringValue: 'employee7' } } };
  for (const [name, structured] of Object.entries({
    'the newest 50': newest,
    'the 250 of one person': { where: one },
  })) {
    const search = () =>
      engine.search(engine.query(engine.names.database, { from: [{ collectionId: 'work' }], ...structured }));
    for (const [state, repeats] of Object.entries({ first: 1, indexed: 200 })) {
      const begin = performance.now();
      for (let i = 0; i < repeats; i++) search();
      report(`${name} of 50,000 documents, ${state}`, `${round((performance.now() - begin) / repeats)} ms`);
    }
  }
  close();
}

async function measureStart(folder: string): Promise<void> {
  const full = await openFilled(folder, 500_000, (i) => `companies/c${i % 20}/work`);
  full.close();
  const begin = performance.now();
  const { engine, close } = open(folder);
  report('start with 500,000 documents', `${round(performance.now() - begin)} ms`);
  for (const path of engine.documents.collections()) engine.documents.collection(path);
  report('start and read all of them', `${round(performance.now() - begin)} ms`);
  close();
}

function open(folder: string) {
  const store = openStore(folder);
  return {
    engine: createEngine({ store, rules: everything, events, project, indexes: [] }),
    close: () => store.close(),
  };
}

async function openFilled(folder: string, size: number, collection: (i: number) => string) {
  const opened = open(folder);
  for (let i = 0; i < size; i += 500) {
    commit(
      opened.engine,
      Array.from({ length: 500 }, (_, k) => [`${collection(i + k)}/d${i + k}`, record(i + k)]),
    );
    if (i % 20_000 === 0) await opened.engine.flushed();
  }
  await opened.engine.flushed();
  return opened;
}

function commit({ names, ...engine }: Engine, documents: readonly (readonly [string, object])[]): void {
  const fields = (content: object) =>
    Object.fromEntries(
      Object.entries(content).map(([name, value]) => [
        name,
        typeof value === 'number' ? { integerValue: value } : { stringValue: String(value) },
      ]),
    );
  engine.commit(
    documents.map(([path, content]) => ({ update: { name: names.full(path), fields: fields(content) } })),
    'admin',
  );
}

const record = (i: number) => ({
  id: `day${i}`,
  employeeID: `employee${i % 200}`,
  queryDate: `2026-01-${(i % 28) + 1}`,
  age: (i * 7919) % 50_000,
  start: 1_700_000_000_000 + i,
  note: `a note of the usual length, such as people write about their day ${i}`,
});

const round = (milliseconds = NaN) => milliseconds.toFixed(1);
const report = (name: string, result: string) => console.log(`${name}: ${result}`);

const [port] = process.argv.slice(2);
void (port ? runClients(Number(port)) : main()).then(() => process.exit());
