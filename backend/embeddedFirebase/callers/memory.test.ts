import { randomUUID } from 'node:crypto';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import type { DatabaseQuery } from '../contracts';
import { openListenStream } from '../firestore/protocols/listenStream';
import { openEngine } from '../firestore/testing/engine';
import { openDatabase } from '../realtime/database';
import { createListeners } from '../realtime/listeners';
import { openStore } from '../store';
import { claimsOf } from '../testing/claims';
import { times } from '../testing/wire';

setFlagsFromString('--expose-gc');
const collectGarbage: () => void = runInNewContext('gc');

const mallory = claimsOf('mallory');
const { engine, folder, remove, close } = openEngine();
afterAll(() => {
  close();
  remove();
});

function memory(): number {
  collectGarbage();
  return process.memoryUsage().heapUsed;
}

function followDocuments(makeTarget: (id: number) => object) {
  const stream = openListenStream(engine, { send() {}, fail() {}, close() {} }, mallory);
  for (const targetId of times(1000, (i) => i + 1)) {
    stream.receive(JSON.parse(JSON.stringify({ addTarget: { targetId, ...makeTarget(targetId) } })));
  }
  return stream;
}

const queryWith = (filters: number) => () => {
  const one = () => ({
    fieldFilter: { field: { fieldPath: 'name' }, op: 'EQUAL', value: { stringValue: randomUUID() } },
  });
  const where = { compositeFilter: { op: 'AND', filters: times(filters, one) } };
  return { query: { parent: engine.names.database, structuredQuery: { from: [{ collectionId: 'c' }], where } } };
};
const document = () => ({ documents: { documents: [engine.names.full(`c/${randomUUID()}`)] } });

const database = openDatabase(
  openStore(join(folder, 'realtime')),
  { read: () => true, write: () => true, indexes: () => [] },
  { databasePatterns: [], documentPatterns: [], add() {} },
);

function followValues(query?: () => DatabaseQuery) {
  const listeners = createListeners(database, { caller: () => mallory, send() {}, revoked() {} });
  for (const tag of times(1000, (i) => i))
    listeners.open(['jobs', query ? 'all' : randomUUID()], query?.(), tag, 'known');
  return listeners;
}

// Whoever listens to much is cut off by what it tells, before the memory is full.
test.each<[string, () => { held: number }]>([
  ['queries', () => followDocuments(queryWith(1))],
  ['queries with many filters', () => followDocuments(queryWith(90))],
  ['documents', () => followDocuments(document)],
  ['values', () => followValues()],
  ['queries for values', () => followValues(() => ({ i: 'client', sp: randomUUID() }))],
])('who listens to %s takes no more of the memory than is counted', async (_, follow) => {
  follow();
  const before = memory();
  const listening = times(5, follow);
  // By then the first answers are on their way.
  await pause(200);
  const taken = memory() - before;
  expect(listening.reduce((sum, { held }) => sum + held, 0)).toBeGreaterThan(taken);
});
