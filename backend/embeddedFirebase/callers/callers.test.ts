import { execFile } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { mkdtempSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs';
import { IncomingMessage } from 'node:http';
import { Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { promisify } from 'node:util';
import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { vi } from 'vitest';
import type { WebSocket } from 'ws';
import { createInbox } from '../realtime/inbox';
import { createConnect } from '../suite/client';
import { openStore } from '../store';
import { startSuiteServer } from '../suite/server';
import {
  beginUpload,
  commit,
  DOCUMENTS,
  openSocket,
  post,
  signed,
  signUp,
  times,
  type Stranger,
} from '../testing/wire';
import { openShare } from './shares';
import { openStanding } from './standing';
import { createBacklog } from './turns';
import { claimsOf } from '../testing/claims';

const folder = mkdtempSync(join(tmpdir(), 'server-'));
const server = await startSuiteServer(join(folder, 'data'));
const { port } = server;
const [mallory, ann] = [await signUp(port), await signUp(port)];
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const name = `${DOCUMENTS}/open/a`;
const numbers = (count: number) => ({ values: times(count, (i) => ({ integerValue: String(i) })) });
const union = (count: number, fieldPath = 'a') => ({
  update: { name },
  updateMask: {},
  updateTransforms: [{ fieldPath, appendMissingElements: numbers(count) }],
});
const call = (method: string, body: object) =>
  post(port, `/v1/${DOCUMENTS}:${method}`, JSON.stringify(body), signed(mallory));
const filter = { unaryFilter: { op: 'IS_NULL', field: { fieldPath: 'a' } } };
const nested = '['.repeat(200) + ']'.repeat(200);

test.each<[string, () => Promise<Response>]>([
  [
    '20,000 fields on a channel',
    () => post(port, '/google.firestore.v1.Firestore/Listen/channel?RID=1', 'a=1&'.repeat(20_000)),
  ],
  ['a union of 100,000 numbers', () => commit(port, [union(100_000)], mallory)],
  [
    '501 transforms',
    () =>
      commit(port, [{ update: { name }, updateTransforms: times(501, () => union(1).updateTransforms[0]) }], mallory),
  ],
  ['a field path of 21 levels', () => commit(port, [union(1, times(21, () => 'a').join('.'))], mallory)],
  [
    'deep brackets for a function',
    () => post(port, '/ovanto/us-central1/echo', `{"data":${nested}}`, { 'Content-Type': 'application/json' }),
  ],
  ['one document asked for 501 times', () => call('batchGet', { documents: times(501, () => name) })],
  [
    '101 filters',
    () =>
      call('runQuery', {
        structuredQuery: {
          from: [{ collectionId: 'open' }],
          where: { compositeFilter: { op: 'AND', filters: times(101, () => filter) } },
        },
      }),
  ],
  ['a transaction that the server would have to remember', () => call('beginTransaction', {})],
])('refuses %s', async (_name, request) => {
  expect([400, 403, 413]).toContain((await request()).status);
});

test('a document does not grow without end, and a commit does not work through it again and again', async () => {
  const statuses: number[] = [];
  for (const field of ['a', 'b', 'c']) statuses.push((await commit(port, [union(15_000, field)], mallory)).status);
  statuses.push(
    (
      await commit(
        port,
        times(10, () => union(1)),
        mallory,
      )
    ).status,
  );
  expect(statuses).toEqual([200, 200, 400, 400]);
});

test('the Realtime Database refuses by count and depth, and keeps the connection', async () => {
  const { ask, socket } = await openSocket(port, mallory);
  const merge = (count: number) =>
    ask('m', { p: 'open/many', d: Object.fromEntries(times(count, (i) => [`k${i}`, i])) });
  const deep = ask('p', `{"p":"open/deep","d":${nested}}`);
  expect(await Promise.all([deep, merge(100_000), merge(2001), merge(10)])).toEqual([
    'too_big',
    'too_big',
    'too_big',
    'ok',
  ]);
  const listeners = await Promise.all(times(2001, (i) => ask('q', { p: `open/quiet/${i}` })));
  expect(listeners.slice(-2)).toEqual(['ok', 'too_big']);
  socket.terminate();
});

test('one account stores only so much in a day', async () => {
  const glutton = await signUp(port);
  const [own, other] = [await openSocket(port, glutton), await openSocket(port, ann)];
  const text = 'x'.repeat(1_000_000);
  const statuses = await Promise.all(times(40, () => own.ask('p', { p: 'open/large', d: text })));
  expect([statuses[0], statuses.at(-1)]).toEqual(['ok', 'too_big']);
  const large = { update: { name: `${DOCUMENTS}/open/large`, fields: { text: { stringValue: text } } } };
  expect((await commit(port, [large], glutton)).status).toBe(429);
  expect(await other.ask('p', { p: 'open/large', d: text })).toBe('ok');
  for (const { socket } of [own, other]) socket.terminate();
});

test('commits of many small documents from many accounts take turns with what others ask for', async () => {
  const crowd = await Promise.all(times(12, () => signUp(port)));
  const documents = times(400, (i) => ({ update: { name: `${DOCUMENTS}/open/crowd${i}` } }));
  let done = 0;
  const commits = crowd.map((who) => commit(port, documents, who).then(() => done++));
  await Promise.race(commits);
  const readBy = { fieldPath: 'readBy', appendMissingElements: { values: [{ stringValue: 'ann' }] } };
  const mark = { updateMask: { fieldPaths: [] }, updateTransforms: [readBy] };
  const marks = times(40, (i) => ({ update: { name: `${DOCUMENTS}/open/message${i}`, fields: {} }, ...mark }));
  const own = await Promise.all([[{ update: { name } }], marks].map((writes) => commit(port, writes, ann)));
  expect(own.map(({ status }) => status)).toEqual([200, 200]);
  expect(done).toBeLessThan(6);
  await Promise.all(commits);
});

test('who begins uploads without end hinders only their own', async () => {
  const answers = await Promise.all(times(200, (i) => beginUpload(port, mallory, `open/${i}`)));
  expect(answers.filter(({ ok }) => ok)).toHaveLength(50);
  expect((await beginUpload(port, ann, 'open/photo')).status).toBe(200);
});

test('who leaves messages unfinished loses connections, and nobody else does', async () => {
  const healthy = await openSocket(port, ann);
  const hoarders = await Promise.all(times(15, () => openSocket(port, mallory)));
  for (const { begin } of hoarders) void begin(3);
  await Promise.race(hoarders.map(({ closed }) => closed));
  expect(await healthy.ask('p', { p: 'open/alive', d: 1 })).toBe('ok');
  for (const { socket } of [healthy, ...hoarders]) socket.terminate();
});

test('who follows by endless queries loses the connection', async () => {
  const { ask } = await openSocket(port, mallory);
  const query = { i: '.key', sp: 'x'.repeat(4_000_000) };
  const answers = await Promise.all(times(12, (i) => ask('q', { p: 'open/quiet', q: query, t: i })));
  expect([answers[0], answers.at(-1)]).toEqual(['ok', 'closed']);
});

function signedIn(sub: string) {
  const request = new IncomingMessage(new Socket());
  request.headers['x-forwarded-for'] = '198.51.100.7';
  const share = openShare(request, () => {});
  share.belongsTo(claimsOf(sub));
  return share;
}

function work(milliseconds: number): void {
  for (const end = performance.now() + milliseconds; performance.now() < end;);
}

test('long work for one account keeps no colleague at the same address waiting', () => {
  signedIn('admin').inTurn(0, () => work(60));
  const answer = vi.fn();
  signedIn('colleague').inTurn(0, answer);
  expect(answer).toHaveBeenCalled();
});

test('accounts that keep the server busy together take turns, also with small requests', async () => {
  const accounts = times(12, (i) => signedIn(`mallory ${i}`));
  const heavy = vi.fn(() => work(15));
  for (let round = 1; round <= 10; round++) {
    for (const account of accounts) account.inTurn(0, heavy);
    await vi.waitFor(() => expect(heavy).toHaveBeenCalledTimes(12 * round), { timeout: 5000 });
  }
  heavy.mockClear();
  for (const account of accounts) account.inTurn(0, heavy);
  const answer = vi.fn();
  signedIn('crew').inTurn(0, answer);
  expect([heavy.mock.calls.length, answer.mock.calls.length]).toEqual([0, 1]);
  await vi.waitFor(() => expect(heavy).toHaveBeenCalledTimes(12), { timeout: 5000 });
});

test('who owns a company waits no longer because somebody follows thousands of its records', async () => {
  let told = 0;
  const news = createBacklog<number>(() => {
    work(6);
    told++;
  });
  for (const listener of times(40, (i) => i)) news.add('boss', listener);
  while (told < 40) await setImmediate();
  const answer = vi.fn();
  signedIn('boss').inTurn(0, answer);
  expect(answer).toHaveBeenCalled();
});

test('a write of many short records lets the others go first, as a long one does', async () => {
  const done: string[] = [];
  const socket = { bufferedAmount: 0, isPaused: false, pause: () => undefined, resume: () => undefined };
  const inboxOf = (name: string) => createInbox(socket, signedIn(name), () => done.push(name));
  inboxOf('importer').add(JSON.stringify(times(300, () => 1)));
  inboxOf('other').add('{}');
  expect(done).toEqual(['other']);
  await vi.waitFor(() => expect(done).toEqual(['other', 'importer']));
});

test('what takes many steps waits for one piece of heavy work, not for one at each step', async () => {
  const importer = signedIn('importer');
  const heavy = vi.fn(() => work(6));
  times(10, () => importer.inTurn(1_000_000, heavy));
  await vi.waitFor(() => expect(heavy).toHaveBeenCalled(), { interval: 1 });
  const before = heavy.mock.calls.length;
  for (let step = 0; step < 12; step++) {
    work(0.2);
    await setImmediate();
  }
  expect(heavy.mock.calls.length - before).toBeLessThan(3);
  await vi.waitFor(() => expect(heavy).toHaveBeenCalledTimes(10));
});

test('who asks for heavy work once goes before those who always do', async () => {
  let turns = 0;
  let isOver = false;
  const askAgain = (share: ReturnType<typeof signedIn>) =>
    share.inTurn(1_000_000, () => {
      work(6);
      turns++;
      if (!isOver) void setImmediate().then(() => askAgain(share));
    });
  times(10, (i) => askAgain(signedIn(`importer ${i}`)));
  await vi.waitFor(() => expect(turns).toBeGreaterThan(10));
  const before = turns;
  await new Promise<void>((resolve) => signedIn('accountant').inTurn(1_000_000, resolve));
  isOver = true;
  expect(turns - before).toBeLessThan(3);
});

test('who reads no answers gets no more until they do', async () => {
  const [deaf, other] = [await openSocket(port, mallory), await openSocket(port, ann)];
  await other.ask('p', { p: 'open/large', d: randomBytes(500_000).toString('hex') });
  deaf.socket.pause();
  const answers = times(50, () => deaf.ask('g', { p: 'open/large' }));
  const last = deaf.ask('p', { p: 'open/last', d: 1 });
  // A transaction that starts from nothing passes only while nothing is there.
  for (let i = 0; i < 100; i++) expect(await other.ask('p', { p: 'open/last', d: null, h: '' })).toBe('ok');
  deaf.socket.resume();
  expect(new Set(await Promise.all([...answers, last]))).toEqual(new Set(['ok']));
  for (const { socket } of [deaf, other]) socket.terminate();
});

test('answers that compression makes small keep coming', async () => {
  const { ask, socket } = await openSocket(port, ann);
  await ask('p', { p: 'open/large', d: 'x'.repeat(1_000_000) });
  expect(new Set(await Promise.all(times(50, () => ask('g', { p: 'open/large' }))))).toEqual(new Set(['ok']));
  socket.terminate();
});

test('the key of the server opens nothing for another process on this machine', async () => {
  const address = `http://${process.env.FIREBASE_DATABASE_EMULATOR_HOST}/open/alive.json?format=export`;
  const request = `fetch('${address}', { headers: { Authorization: 'Bearer owner' } })`;
  const { stdout } = await promisify(execFile)(process.execPath, [
    '-e',
    `${request}.then((r) => process.stdout.write(String(r.status)))`,
  ]);
  expect(stdout).toBe('403');
  expect((await fetch(address, { headers: { Authorization: 'Bearer owner' } })).status).toBe(200);
  expect(statSync(join(folder, 'data')).mode & 0o077).toBe(0);
});

test('stored files outlast a start with an empty database; unfinished uploads do not', async () => {
  const data = join(folder, 'restored');
  const first = await startSuiteServer(data);
  const { storage, close } = await createConnect(first)();
  await uploadBytes(ref(storage, 'open/plan'), new Uint8Array([7]));
  const address = await getDownloadURL(ref(storage, 'open/plan'));
  await beginUpload(first.port, await signUp(first.port), 'open/half');
  await close();
  await first.stop();

  const [database, away] = [join(data, 'ovanto.sqlite'), join(folder, 'away')];
  renameSync(database, away);
  const warning = new Promise((resolve) => vi.spyOn(console, 'warn').mockImplementation(resolve));
  const empty = await startSuiteServer(data);
  expect(await warning).toContain('1 stored file');
  await empty.stop();
  renameSync(away, database);

  const objects = join(data, 'objects');
  renameSync(objects, away);
  const complaint = new Promise((resolve) => vi.spyOn(console, 'warn').mockImplementation(resolve));
  const half = await startSuiteServer(data);
  expect(await complaint).toContain('lacks 1 stored file');
  await half.stop();
  rmSync(objects, { recursive: true });
  renameSync(away, objects);

  const restored = await startSuiteServer(data, { port: first.port });
  expect([...new Uint8Array(await (await fetch(address)).arrayBuffer())]).toEqual([7]);
  expect(
    readdirSync(join(data, 'objects'), { recursive: true, withFileTypes: true }).filter((one) => one.isFile()),
  ).toHaveLength(1);
  await restored.stop();
});

test('strangers fill a fifth of the room, companies at work the rest, also after a start', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const data = join(folder, 'full');
  const empty = await startSuiteServer(data);
  // Each may fill a tenth.
  const company = await Promise.all(times(11, () => signUp(empty.port)));
  const strangers = await Promise.all(times(12, () => signUp(empty.port)));
  await empty.stop();
  const store = openStore(data);
  const standing = openStanding(store, () => null);
  for (const { uid } of company) void standing.vouch(uid);
  store.close();

  const full = await startSuiteServer(data, { port: empty.port, room: 3_000_000 });
  const sockets: WebSocket[] = [];
  async function fill(who: Stranger): Promise<number> {
    const { ask, socket } = await openSocket(full.port, who);
    sockets.push(socket);
    const stored = times(20, (i) => ask('p', { p: `open/${who.uid}-${i}`, d: 'x'.repeat(15_000) }));
    return (await Promise.all(stored)).filter((status) => status === 'ok').length;
  }
  const fillAll = async (all: readonly Stranger[]) =>
    (await Promise.all(all.map(fill))).reduce((sum, stored) => sum + stored);

  const ofStrangers = await fillAll(strangers);
  expect(ofStrangers).toBeGreaterThan(15);
  expect(ofStrangers).toBeLessThan(30);
  await full.restart();
  expect(await fillAll(strangers)).toBeLessThan(10);
  expect(warn).toHaveBeenLastCalledWith(expect.stringContaining('npm run strangers'));

  const stored = ofStrangers + (await fillAll(company));
  expect(stored).toBeGreaterThan(120);
  expect(stored).toBeLessThan(150);
  expect(warn).toHaveBeenLastCalledWith(expect.stringContaining('refuses to store more'));

  await full.restart();
  const [boss] = company;
  const { ask, socket } = await openSocket(full.port, boss);
  const [news, old] = [{ p: 'open/news', d: 'x'.repeat(5000) }, times(18, (i) => [`${boss?.uid}-${i}`, null])];
  expect([await ask('g', { p: `open/${boss?.uid}-0` }), await ask('p', news)]).toEqual(['ok', 'too_big']);
  expect([await ask('m', { p: 'open', d: Object.fromEntries(old) }), await ask('p', news)]).toEqual(['ok', 'ok']);
  for (const one of [socket, ...sockets]) one.terminate();
  await full.stop();
  warn.mockRestore();
});
