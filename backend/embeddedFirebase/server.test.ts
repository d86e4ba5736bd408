import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { request as httpRequest } from 'node:http';
import { connect as connectSocket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { signInWithEmailAndPassword } from 'firebase/auth';
import { getDownloadURL, ref, uploadBytes } from 'firebase/storage';
import { vi } from 'vitest';
import { WebSocket } from 'ws';
import { explainFailure } from './failures';
import { createConnect } from './suite/client';
import { startSuiteServer } from './suite/server';

const folder = mkdtempSync(join(tmpdir(), 'server-'));
mkdirSync(join(folder, 'website/assets'), { recursive: true });
writeFileSync(join(folder, 'website/index.html'), '<!doctype html><title>App</title>');
writeFileSync(join(folder, 'website/assets/app-1a2b.js'), 'run();'.repeat(1000));
writeFileSync(join(folder, 'website/assets/late-3c4d.js'), 'late();');
mkdirSync(join(folder, 'website/.well-known'));
writeFileSync(join(folder, 'website/.well-known/apple-app-site-association'), '{}');
const server = await startSuiteServer(folder, { origins: ['https://time.example.com'] });
const { port } = server;
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** Unlike `fetch` it sends any header, as a page could make the browser do. */
function ask(path: string, headers: Record<string, string> = {}, method = 'GET', body = '') {
  return new Promise<{ status?: number; headers: NodeJS.Dict<string | string[]>; text: string }>((resolve, reject) => {
    const request = httpRequest({ host: '127.0.0.1', port, path, method, headers }, async (response) => {
      const chunks = await response.toArray();
      resolve({ status: response.statusCode, headers: response.headers, text: Buffer.concat(chunks).toString() });
    });
    request.on('error', reject).end(body);
  });
}

test.each([
  ['without an origin, as phones and programs', undefined, undefined, 200],
  ['of a configured origin', 'https://time.example.com', undefined, 200],
  ['of that origin, as Android names it', 'https://time.example.com:443', undefined, 200],
  ['that this server delivered', `http://192.168.1.5:${port}`, `192.168.1.5:${port}`, 200],
  ['of another server on this machine', 'http://localhost:1', undefined, 403],
  ['of a foreign name that points here', `http://evil.example:${port}`, `evil.example:${port}`, 403],
  ['of no origin to speak of', 'null', undefined, 403],
])('calls of pages %s', async (_name, origin, host, status) => {
  const headers = { ...(origin && { origin }), ...(host && { host }) };
  const answer = await ask(
    '/identitytoolkit.googleapis.com/v1/accounts:createAuthUri',
    headers,
    'POST',
    '{"identifier":"a@b.cd"}',
  );
  expect(answer.status).toBe(status);
  if (status === 200) expect(answer.headers['access-control-allow-origin']).toBe(origin);

  const socket = new WebSocket(`ws://127.0.0.1:${port}/.ws?v=5`, { headers });
  const opened = await new Promise((resolve) =>
    socket.on('open', () => resolve(true)).on('error', () => resolve(false)),
  );
  expect(opened).toBe(status === 200);
  socket.terminate();
});

test('the web app: parts are kept for a year, every other address is the page', async () => {
  const part = await ask('/assets/app-1a2b.js', { 'accept-encoding': 'gzip, br' });
  expect(part.headers).toMatchObject({
    'content-encoding': 'br',
    'cache-control': expect.stringContaining('immutable'),
  });
  const page = await ask('/timesheets/2026-01-05');
  expect([page.status, page.text, page.headers['cache-control']]).toEqual([
    200,
    expect.stringContaining('App'),
    'no-store',
  ]);
  expect((await ask('/assets/app-old.js')).status).toBe(404);
  // Phones ask which apps open the links of this site, and take no page for an answer.
  const { headers } = await ask('/.well-known/apple-app-site-association');
  expect(headers['content-type']).toBe('application/json');
  expect((await ask('/.well-known/assetlinks.json')).status).toBe(404);
  expect((await ask('/assets/../../ovanto.sqlite')).text).toContain('App');
});

test('open pages still get their parts when a newer build has taken their place', async () => {
  rmSync(join(folder, 'website/assets/late-3c4d.js'));
  expect((await ask('/assets/late-3c4d.js')).text).toBe('late();');
});

test.each<[string, Record<string, string>, boolean]>([
  ['this machine', {}, true],
  ['another name', { host: 'time.example.com' }, false],
  ['a name that begins like this machine', { host: '127.evil.test' }, false],
  ['somebody behind a proxy', { 'x-forwarded-for': '203.0.113.7' }, false],
  ['somebody behind a proxy that says so otherwise', { forwarded: 'for=203.0.113.7' }, false],
])('the outbox and the test accounts, for %s', async (_name, headers, isOpen) => {
  const postBody = new URLSearchParams({ providerId: 'google.com', id_token: '{"sub":"ann"}' }).toString();
  const answers = [
    await ask('/outbox/messages', headers),
    await ask(
      '/identitytoolkit.googleapis.com/v1/accounts:signInWithIdp',
      headers,
      'POST',
      JSON.stringify({ postBody }),
    ),
  ];
  expect(answers.map(({ status }) => status === 200)).toEqual([isOpen, isOpen]);
});

test.each([
  ['/', "script-src 'self'; "],
  ['/timesheets', "script-src 'self'; "],
  ['/outbox', "script-src 'self'; "],
  ['/__/auth/action', "script-src 'self'; "],
  ['/assets/old.js', 'sandbox; '],
])('%s runs no foreign script and stands in no foreign frame', async (path, policy) => {
  const { headers } = await ask(path);
  expect(headers['content-security-policy']).toContain(policy);
  expect(headers['content-security-policy']).toContain("frame-ancestors 'none'");
});

test('an app of a Firebase project may load the scripts of its sign-in, here and on Hosting', async () => {
  vi.stubEnv('EXPO_PUBLIC_FIREBASE_CONFIG', '{}');
  vi.resetModules();
  const { POLICIES, POLICY } = await import('./policies');
  vi.unstubAllEnvs();
  expect(POLICIES.page).toContain('https://apis.google.com');
  const { hosting } = JSON.parse(readFileSync('firebase.json', 'utf8'));
  expect(hosting.headers[0].headers).toContainEqual({ key: POLICY, value: POLICIES.page });
});

test('an uploaded page cannot act in the name of the app', async () => {
  const { storage } = await createConnect(server)();
  const shown = async (contentType: string) => {
    const file = ref(storage, 'open/page');
    await uploadBytes(file, new Uint8Array(3), { contentType });
    const { headers } = await fetch(await getDownloadURL(file));
    return [headers.get('content-type'), headers.get('content-security-policy')?.includes('sandbox')];
  };
  // A browser takes the last of several types, and reads them in any letters.
  for (const type of ['text/html', 'image/SVG+xml', 'image/png, text/html', 'application/pdf'])
    expect(await shown(type)).toEqual([type, true]);
  expect(await shown('Image/PNG')).toEqual(['image/png', false]);
  expect(await shown('video/webm;codecs=vp9')).toEqual(['video/webm', false]);
  // The app's pages run the scripts of their own server.
  expect(await shown('text/javascript')).toEqual(['text/plain', true]);
});

test('only tokens that this server made count', async () => {
  const { auth, email, password, uid } = await createConnect(server)();
  const { user } = await signInWithEmailAndPassword(auth, email, password);
  const token = await user.getIdToken();
  const list = async (bearer: string) =>
    (await ask(`/v0/b/x/o?prefix=open%2F`, { authorization: `Firebase ${bearer}` })).status;
  const [head, payload = ''] = token.split('.');
  const claims: object = JSON.parse(Buffer.from(payload, 'base64url').toString());
  const changed = Buffer.from(JSON.stringify({ ...claims, sub: `${uid}x` })).toString('base64url');
  expect(await Promise.all([token, `${head}.${changed}.`, 'owner', 'x'].map(list))).toEqual([200, 401, 401, 401]);
});

test('whatever comes in, the others are served', async () => {
  const { auth, email, password } = await createConnect(server)();
  const paths = [
    '/identitytoolkit.googleapis.com/v1/accounts:signUp',
    '/identitytoolkit.googleapis.com/v1/accounts:constructor',
    '/securetoken.googleapis.com/v1/token',
    '/google.firestore.v1.Firestore/Listen/channel?VER=8&RID=1',
    '/google.firestore.v1.Firestore/Write/channel?SID=none&RID=1',
    '/v1/projects/ovanto/databases/(default)/documents:commit',
    '/v1/projects/ovanto/databases/(default)/documents:runQuery',
    '/v1/projects/ovanto/installations',
    '/v0/b/x/o?name=open%2Fa',
    '/v0/b/x/o/%E0%A4%A',
    '/ovanto/us-central1/echo',
    '/%',
    '//',
  ];
  const bodies = [
    '',
    '{',
    'null',
    '[]',
    '{"email":{},"writes":5,"structuredQuery":[]}',
    '\0\xff'.repeat(50),
    'x'.repeat(70_000),
  ];
  const types = ['application/json', 'multipart/related; boundary=x', 'multipart/related'];
  for (const path of paths) {
    for (const [i, body] of bodies.entries()) {
      const { status = 0 } = await ask(path, { 'content-type': types[i % types.length] ?? '' }, 'POST', body);
      expect([path, body.slice(0, 50), status >= 200 && status < 500]).toEqual([path, body.slice(0, 50), true]);
    }
  }
  for (const text of [
    'hello',
    '5',
    '{"t":"d"}',
    '{"t":"d","d":{"r":1,"a":"q","b":{"p":5}}}',
    '{"t":"c","d":null}',
    '999999999',
  ]) {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/.ws?v=5`);
    await new Promise((resolve) => socket.on('open', () => socket.send(text, resolve)));
    socket.terminate();
  }
  for (const text of [
    'GET / HTTP/1.1\r\n\r\n',
    'garbage\r\n\r\n',
    'POST / HTTP/1.1\r\nHost: x\r\nContent-Length: 9\r\n\r\nhalf',
  ]) {
    const socket = connectSocket(port, '127.0.0.1');
    await new Promise((resolve) => socket.write(text, resolve));
    socket.destroy();
  }
  await signInWithEmailAndPassword(auth, email, password);
});

const UPGRADE = `GET /.ws?v=5 HTTP/1.1\r\nHost: localhost:${port}\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: MDEyMzQ1Njc4OTAxMjM0NQ==\r\n\r\n`;

// Each crumb takes as long as a whole packet, and keeps some 200 bytes of the memory.
test.each([
  ['requests without awaiting an answer', 'GET /assets/none HTTP/1.1\r\nHost: x\r\n\r\n'.repeat(2)],
  [
    'a body letter by letter',
    `POST /v1/projects/ovanto/databases/(default)/documents:commit HTTP/1.1\r\nHost: x\r\nTransfer-Encoding: chunked\r\n\r\n${'1\r\nx\r\n'.repeat(2000)}`,
  ],
  ['a message letter by letter', `${UPGRADE}\x02\x81\0\0\0\0x${'\0\x81\0\0\0\0x'.repeat(1000)}`],
  ['thousands of empty messages', `${UPGRADE}${'\x81\x80\0\0\0\0'.repeat(2000)}`],
])('who sends %s loses the connection', async (_name, text) => {
  const socket = connectSocket(port, '127.0.0.1').resume();
  socket.on('error', () => socket.destroy()).write(text, 'latin1');
  await once(socket, 'close');
});

test('a taken port and a useless folder are told in one sentence', async () => {
  const told = async (start: Promise<unknown>) =>
    explainFailure(await start.catch((error: unknown) => error), { port, folder: 'data' });
  const other = mkdtempSync(join(folder, 'other-'));
  expect(await told(startSuiteServer(other, { port }))).toContain(`Port ${port} is taken`);
  expect(await told(startSuiteServer(join(folder, 'website/index.html')))).toContain('data cannot be written');
  // The first failure must not keep the folder.
  await (await startSuiteServer(other)).stop();
});
