/** Speed of the Realtime Database through the official client: `npx tsx backend/bench/realtime.ts` */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { initializeApp } from 'firebase/app';
import {
  connectDatabaseEmulator,
  type Database,
  get,
  getDatabase,
  limitToLast,
  onValue,
  orderByChild,
  query,
  ref,
  set,
} from 'firebase/database';
import { createRealtime } from '../embeddedFirebase/realtime';
import { openDatabase } from '../embeddedFirebase/realtime/database';
import { databaseRules } from '../embeddedFirebase/rules/database';
import { openStore } from '../embeddedFirebase/store';
import { listen } from '../embeddedFirebase/web';

const rules = databaseRules(`{ "rules": { ".read": true, ".write": true, "$list": { ".indexOn": "age" } } }`);

const events = { databasePatterns: [], documentPatterns: [], add: () => undefined };

async function start(folder: string) {
  const store = openStore(folder);
  const realtime = createRealtime({ store, rules, events, verify: () => null, addressFor: () => 'http://localhost' });
  const web = await listen({
    host: '127.0.0.1',
    port: 0,
    mayCall: () => true,
    handlers: [],
    connect: realtime.connect,
  });
  let clients = 0;
  return {
    realtime,
    client(): Database {
      const databaseURL = `http://127.0.0.1:${web.port}?ns=bench`;
      const database = getDatabase(initializeApp({ projectId: 'bench', databaseURL }, `client ${++clients}`));
      connectDatabaseEmulator(database, '127.0.0.1', web.port);
      return database;
    },
    async stop() {
      await realtime.stop();
      await web.close();
      store.close();
    },
  };
}

type Server = Awaited<ReturnType<typeof start>>;

async function fanOut({ client }: Server, listeners: number): Promise<void> {
  const writer = client();
  const place = `news/${listeners}`;
  let heard = 0;
  for (let i = 0; i < listeners; i++) onValue(ref(client(), place), () => void (heard += 1));
  const all = async (count: number) => {
    while (heard < count) await new Promise(setImmediate);
  };
  await all(listeners);
  const times: number[] = [];
  for (let i = 1; i <= 100; i++) {
    const begin = performance.now();
    void set(ref(writer, place), { text: 'something new', i });
    await all(listeners * (i + 1));
    times.push(performance.now() - begin);
  }
  times.sort((a, b) => a - b);
  report(
    `a write reaches ${listeners} other clients`,
    `median ${round(times[50])} ms, worst ${round(times.at(-1))} ms`,
  );
}

async function acknowledgedWrites({ client }: Server): Promise<void> {
  const database = client();
  const write = (i: number) => set(ref(database, `work/${i}`), record(i));
  await write(0);
  for (const [name, count, together] of [
    ['one after another', 2000, 1],
    ['100 at a time', 10_000, 100],
  ] as const) {
    const begin = performance.now();
    for (let i = 0; i < count; i += together) {
      await Promise.all(Array.from({ length: together }, (_, k) => write(i + k)));
    }
    report(`acknowledged writes, ${name}`, `${Math.round(count / ((performance.now() - begin) / 1000))} a second`);
  }
}

async function indexedQuery({ realtime, client }: Server, folder: string): Promise<void> {
  const people = Object.fromEntries(Array.from({ length: 50_000 }, (_, i) => [`p${i}`, record(i)]));
  await realtime.write({ people });
  const newest = query(ref(client(), 'people'), orderByChild('age'), limitToLast(50));
  await report50('with the official client, first time', 1, () => get(newest));
  await report50('with the official client', 200, () => get(newest));

  const store = openStore(folder);
  const database = openDatabase(store, rules, events);
  await database.write([[['people'], people]], 'admin');
  const find = () => database.read(['people'], { i: 'age', l: 50, vf: 'r' });
  find();
  await report50('in the server alone', 5000, find);
  store.close();
}

async function report50(how: string, repeats: number, find: () => unknown): Promise<void> {
  const begin = performance.now();
  for (let i = 0; i < repeats; i++) await find();
  report(`the last 50 of 50,000 in an order, ${how}`, `${((performance.now() - begin) / repeats).toFixed(2)} ms`);
}

async function startWithRecords(folder: string): Promise<void> {
  const first = await start(folder);
  for (let i = 0; i < 500_000; i += 5000) {
    await first.realtime.write(
      Object.fromEntries(Array.from({ length: 5000 }, (_, k) => [`days/p${i % 20}/d${i + k}`, record(i + k)])),
    );
  }
  await first.stop();
  const begin = performance.now();
  const second = await start(folder);
  report('start with 500,000 records', `${Math.round(performance.now() - begin)} ms`);
  await second.stop();
}

const record = (i: number) => ({
  id: `day${i}`,
  employeeID: `employee${i % 200}`,
  queryDate: `2026-01-${(i % 28) + 1}`,
  age: (i * 7919) % 50_000,
  start: 1_700_000_000_000 + i,
  breaks: [{ start: 1, end: 2 }],
  note: `a note of the usual length ${i}`,
});

const round = (milliseconds = NaN) => milliseconds.toFixed(1);
const report = (name: string, result: string) => console.log(`${name}: ${result}`);

async function main(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  try {
    const server = await start(join(folder, 'small'));
    await fanOut(server, 1);
    await fanOut(server, 200);
    await acknowledgedWrites(server);
    await indexedQuery(server, join(folder, 'alone'));
    await server.stop();
    await startWithRecords(join(folder, 'large'));
  } finally {
    rmSync(folder, { recursive: true });
  }
  // The clients would try to connect again for ever.
  process.exit();
}

void main();
