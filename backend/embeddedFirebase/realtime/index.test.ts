import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import type { Caller, ChangeEvent, Json } from '../contracts';
import { databaseRules } from '../rules/database';
import { openStore } from '../store';
import { createRealtime, type Realtime } from './index';
import { copy, createTree } from './tree';

const rules = databaseRules(`{ "rules": {
  "open": { ".read": true, ".write": true, "people": { ".indexOn": "age" } },
  "rooms": { "$room": { ".read": "data.child('guests/' + auth.uid).val() === true" } }
} }`);

let folder: string;
let store: ReturnType<typeof openStore>;
let realtime: Realtime;
let happened: ChangeEvent[];
const people = new Map<string, Caller>();
let server: WebSocketServer;

beforeAll(async () => {
  await new Promise<void>((resolve) => (server = new WebSocketServer({ port: 0, host: '127.0.0.1' }, resolve)));
  server.on('connection', (socket, request) => realtime.connect(socket, request));
});
afterAll(() => server.close());

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'realtime-'));
  happened = [];
  start();
});

afterEach(async () => {
  await stop();
  rmSync(folder, { recursive: true });
});

function start() {
  const events = {
    databasePatterns: [['open', 'jobs', '{pin}', '{job}']],
    documentPatterns: [],
    add: (event: ChangeEvent) => void happened.push(event),
  };
  store = openStore(folder);
  realtime = createRealtime({
    store,
    rules,
    events,
    addressFor: () => 'http://localhost',
    verify: (token) => people.get(token) ?? null,
  });
}

async function stop() {
  await realtime.stop();
  store.close();
}

/** A client that speaks the protocol itself, to see every message and to send what the official one never would. */
async function connect() {
  const address = server.address();
  const port = typeof address === 'string' ? address : address?.port;
  const socket = new WebSocket(`ws://127.0.0.1:${port}/.ws?v=5`);
  const received: unknown[] = [];
  const waiting = new Map<number, (answer: { s: string; d: unknown }) => void>();
  socket.on('message', (data) => {
    const { t: type, d: message } = JSON.parse(String(data));
    if (type !== 'd') return;
    received.push('r' in message ? message.b.s : [message.a, message.b]);
    waiting.get(message.r)?.(message.b);
  });
  await new Promise((resolve) => socket.once('message', resolve));
  let id = 0;
  const request = (action: string, body: object) => JSON.stringify({ t: 'd', d: { r: ++id, a: action, b: body } });
  const answer = () => new Promise<{ s: string; d: unknown }>((resolve) => waiting.set(id, resolve));
  return {
    socket,
    received,
    ask(action: string, body: object) {
      socket.send(request(action, body));
      return answer();
    },
    askInParts(action: string, body: object) {
      const text = request(action, body);
      const parts = text.match(/.{1,16384}/gs) ?? [];
      for (const part of [String(parts.length), ...parts]) socket.send(part);
      return answer();
    },
  };
}

const person = (uid: string): Caller => ({
  sub: uid,
  auth_time: 0,
  iat: 0,
  exp: Date.now(),
  firebase: { sign_in_provider: 'password', identities: {} },
});

test('the writer hears its change before the answer, and a write to many paths is one message', async () => {
  const [ann, bob] = [await connect(), await connect()];
  await ann.ask('q', { p: 'open/team', h: '' });
  await bob.ask('q', { p: 'open/team/a', h: '' });
  await ann.ask('m', { p: '', d: { 'open/team/a/x': 1, 'open/team/b': { y: 2 }, 'open/other': 3 } });
  await ann.ask('p', { p: 'open', d: { team: { a: { z: 5 } } } });
  expect(ann.received).toEqual([
    ['d', { p: 'open/team', d: null }],
    'ok',
    ['m', { p: 'open/team', d: { 'a/x': 1, b: { y: 2 } } }],
    'ok',
    ['d', { p: 'open/team', d: { a: { z: 5 } } }],
    'ok',
  ]);
  await bob.ask('s', {});
  expect(bob.received.slice(2, -1)).toEqual([
    ['m', { p: 'open/team/a', d: { x: 1 } }],
    ['d', { p: 'open/team/a', d: { z: 5 } }],
  ]);
});

test('also of a write that takes long to tell, a writer hears before the answer', async () => {
  const [ann, bob] = [await connect(), await connect()];
  const QUERIES = 1000;
  for (let t = 0; t < QUERIES; t++) void ann.ask('q', { p: 'open/people', q: { i: 'age', sp: t / QUERIES }, t });
  await ann.ask('s', {});
  const write = (age: number) => Object.fromEntries(Array.from({ length: 500 }, (_, i) => [`p${i}`, { age }]));
  ann.received.length = 0;
  await ann.ask('m', { p: 'open/people', d: write(1) });
  expect(ann.received).toHaveLength(QUERIES + 1);

  // Who tries again without having heard of the new data is refused for ever.
  ann.received.length = 0;
  void bob.ask('m', { p: 'open/people', d: write(2) });
  await vi.waitFor(() => expect(realtime.read('open/people/p0/age')).toBe(2), { interval: 1 });
  expect((await ann.ask('p', { p: 'open/people/p0', d: { age: 3 }, h: 'old' })).s).toBe('datastale');
  expect(ann.received).toHaveLength(QUERIES + 1);
});

test('a query hears only what changes in its window', async () => {
  const ann = await connect();
  await realtime.write({ 'open/people': { a: { age: 1, note: 'A' }, b: { age: 2 }, c: { age: 3, note: 'C' } } });
  const query = { i: 'age', l: 2, vf: 'l' };
  expect(await ann.ask('q', { p: '/open/people', q: query, t: 7, h: '' })).toEqual({ s: 'ok', d: {} });
  ann.received.length = 0;

  await realtime.write({ 'open/people/c/note': 'out of sight' });
  await realtime.write({ 'open/people/a/note': 'a part', 'open/people/c/note': 'C' });
  await realtime.write({ 'open/people/b': null });
  await realtime.write({ 'open/people/a/age': 9, 'open/people/d': { age: 0 } });
  await ann.ask('s', {});
  const merge = (d: object) => ['m', { p: 'open/people', d, t: 7 }];
  expect(ann.received).toEqual([
    merge({ 'a/note': 'a part' }),
    merge({ b: null, c: { age: 3, note: 'C' } }),
    merge({ a: null, d: { age: 0 } }),
    'ok',
  ]);
});

test('a listener ends when what allowed it changes, and when the sign-in is withdrawn', async () => {
  people.set('token', person('ann'));
  await realtime.write({ 'rooms/1': { guests: { ann: true } }, 'rooms/2': { guests: { ann: true }, text: 'hello' } });
  const ann = await connect();
  expect((await ann.ask('q', { p: 'rooms/1', h: '' })).s).toBe('permission_denied');
  await ann.ask('auth', { cred: 'token' });
  await ann.ask('q', { p: 'rooms/1', h: '' });
  await ann.ask('q', { p: 'rooms/2', q: { i: '.key', l: 1, vf: 'l' }, t: 3, h: '' });
  await ann.ask('o', { p: 'open/late', d: 'still here' });
  expect(realtime.clients()).toEqual([{ uid: 'ann', listeners: 2 }]);

  await realtime.write({ 'rooms/1/guests': null });
  await vi.waitFor(() => expect(ann.received).toContainEqual(['c', { p: 'rooms/1' }]));
  expect(realtime.clients()).toEqual([{ uid: 'ann', listeners: 1 }]);

  people.delete('token');
  const revoked = ['c', { p: 'rooms/2', q: [{ i: '.key', l: 1, vf: 'l' }] }];
  await vi.waitFor(() => expect(ann.received).toContainEqual(revoked), 3000);
  expect(ann.received.at(-2)).toEqual(['ac', { s: 'expired_token', d: expect.any(String) }]);
  expect(realtime.clients()).toEqual([{ uid: null, listeners: 0 }]);
  ann.socket.terminate();
  await vi.waitFor(() => expect(realtime.clients()).toEqual([]));
  expect(realtime.read('open')).toBeNull();
});

test('what follows a refused sign-in is left for the next connection, not refused as a stranger would be', async () => {
  const ann = await connect();
  void ann.ask('auth', { cred: 'expired' });
  void ann.ask('g', { p: 'rooms/1' });
  void ann.ask('p', { p: 'open/x', d: 1 });
  await new Promise((resolve) => ann.socket.once('close', resolve));
  expect(ann.received).toEqual(['invalid_token']);
  expect(realtime.read('')).toBeNull();
});

test('a client that has gone silent is let go, and what it left to be written is written', async () => {
  await stop();
  vi.useFakeTimers({ toFake: ['setInterval'] });
  start();
  const [ann, bob] = [await connect(), await connect()];
  await ann.ask('o', { p: 'open/ann', d: 'gone' });
  await bob.ask('o', { p: 'open/bob', d: 'gone' });
  ann.socket.pause();
  vi.advanceTimersByTime(60_000);
  await bob.ask('s', {});
  vi.advanceTimersByTime(60_000);
  vi.useRealTimers();
  await vi.waitFor(() => expect(realtime.read('open')).toEqual({ ann: 'gone' }));
  expect(realtime.clients()).toHaveLength(1);
});

test.each<[string, string, object, string]>([
  ['a key that cannot be', 'p', { p: 'open', d: { 'a.b': 1 } }, 'invalid'],
  ['a key that would change the object', 'p', { p: 'open/x', d: JSON.parse('{"__proto__":{"a":1}}') }, 'invalid'],
  ['a path that cannot be', 'p', { p: 'open/[x]', d: 1 }, 'invalid'],
  ['too many levels', 'p', { p: `open/${'a/'.repeat(30)}b`, d: { c: 1 } }, 'invalid'],
  ['an unknown server value', 'p', { p: 'open/x', d: { '.sv': 'random' } }, 'invalid'],
  ['paths above each other', 'm', { p: 'open', d: { a: 1, 'a/b': 2 } }, 'invalid'],
  ['a merge without paths', 'm', { p: 'open', d: 5 }, 'invalid'],
  ['a query that is none', 'q', { p: 'open', q: { l: -1 }, t: 1 }, 'invalid'],
  ['an order without index', 'g', { p: 'open/people', q: { i: 'name' } }, 'invalid'],
  ['a write without right', 'm', { p: '', d: { 'open/a': 1, 'rooms/1/a': 1 } }, 'permission_denied'],
  ['the master key', 'gauth', { cred: 'owner' }, 'invalid_token'],
  ['a transaction on old data', 'p', { p: 'open/x', d: 2, h: 'old' }, 'datastale'],
  ['a guess at what strangers may not read', 'p', { p: 'rooms/x', d: 2, h: 'guess' }, 'permission_denied'],
  ['a record too large for its triggers', 'p', { p: 'open/jobs/p/j/text', d: 'x'.repeat(1_100_000) }, 'too_big'],
  ['an action that is none', 'constructor', {}, 'invalid'],
])('refuses %s', async (_name, action, body, status) => {
  const client = await connect();
  expect((await client.ask(action, body)).s).toBe(status);
  expect(realtime.read('')).toBeNull();
});

test('long messages come in parts; what is too long or makes no sense harms nobody else', async () => {
  const [ann, bob] = [await connect(), await connect()];
  const text = 'ä€ '.repeat(20_000);
  expect((await ann.askInParts('p', { p: 'open/text', d: text })).s).toBe('ok');
  expect(realtime.read('open/text') === text).toBe(true);
  expect((await ann.askInParts('p', { p: 'open/text', d: 'x'.repeat(17 * 1024 * 1024) })).s).toBe('too_big');
  for (const nonsense of ['{"t":"d"', '[]', '{"t":"d","d":{"r":1}}', 'null']) {
    const client = await connect();
    client.socket.send(nonsense);
    await new Promise((resolve) => client.socket.once('close', resolve));
  }
  expect((await bob.ask('g', { p: 'open/text' })).d === text).toBe(true);
});

test('triggers get each record that changed, as it was and as it is', async () => {
  await realtime.write({ 'open/jobs/p1': { a: { name: 'A' }, b: { name: 'B', list: { 0: 'x' } } } });
  await realtime.write({ 'open/jobs/p1/b/list/1': 'y', 'open/jobs/p1/b/name': 'BB', 'open/jobs/p1/a/name': 'A' });
  await realtime.write({ 'open/jobs': null, 'open/else': 1 });
  const [a, b] = [{ name: 'A' }, { name: 'B', list: { 0: 'x' } }];
  const changed = { name: 'BB', list: { 0: 'x', 1: 'y' } };
  expect(happened.map(({ path, before, after }) => [path, before, after])).toEqual([
    ['open/jobs/p1/a', null, a],
    ['open/jobs/p1/b', null, b],
    ['open/jobs/p1/b', b, changed],
    ['open/jobs/p1/a', a, null],
    ['open/jobs/p1/b', changed, null],
  ]);
});

test('restarts keep exactly what was written, whatever the writes did to each other', async () => {
  let seed = 7;
  const random = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  const large = { a: { a: 1, b: 'long'.repeat(1_000) }, b: { c: 2 } };
  const values: Json[] = [null, null, 1, 'text', { a: 1 }, { a: { b: 2 }, c: { 0: 3, 1: 4 } }, large];
  const expected = createTree();
  for (let round = 0; round < 60; round++) {
    const written: Promise<void>[] = [];
    for (let i = 0; i < 8; i++) {
      const path = Array.from({ length: random(5) }, () => 'abc'[random(3)] ?? '');
      const value = values[random(values.length)] ?? null;
      written.push(realtime.write({ [path.join('/')]: value }));
      expected.put(path, copy(value));
    }
    await Promise.all(written);
    if (round % 3 === 0) expect(realtime.read('')).toEqual(expected.get([]));
    await stop();
    start();
    // A start parses only what is asked for.
    const place = ['a', 'b', 'c'].slice(round % 3, 1 + (round % 7));
    expect(realtime.read(place.join('/'))).toEqual(expected.get(place));
  }
  expect(realtime.read('')).toEqual(expected.get([]));
});
