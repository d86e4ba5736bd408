import { mkdtempSync, rmSync } from 'node:fs';
import { request as httpRequest } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { clientAddress, trustProxies } from './callers/machine';
import { startSuiteServer } from './suite/server';
import { signed, signUp } from './testing/wire';

const folder = mkdtempSync(join(tmpdir(), 'proxies-'));
const server = await startSuiteServer(folder, { webUrl: 'https://time.example.com' });
const { port } = server;
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** The headers of the answer, as soon as they are here. */
function post(path: string, headers: Record<string, string>) {
  return new Promise<NodeJS.Dict<string | string[]>>((resolve, reject) => {
    const request = httpRequest({ host: '127.0.0.1', port, path, method: 'POST', headers }, (response) => {
      resolve(response.headers);
      response.destroy();
    });
    request.on('error', reject).end();
  });
}

test.each<[string, Record<string, string>, string]>([
  [
    'through a proxy that passes everything on',
    { host: 'time.example.com', origin: 'https://time.example.com', 'x-forwarded-proto': 'https' },
    'https://time.example.com',
  ],
  [
    'through a proxy that passes nothing on',
    { host: 'app:3000', origin: 'https://time.example.com' },
    'https://time.example.com',
  ],
  ['from a phone', { host: 'app:3000' }, 'https://time.example.com'],
  ['past the proxy', { host: `127.0.0.1:${port}`, origin: `http://127.0.0.1:${port}` }, `http://127.0.0.1:${port}`],
])('an upload %s goes on at an address that the caller can reach', async (_name, headers, address) => {
  const start = { 'x-goog-upload-command': 'start', 'x-goog-upload-header-content-length': '1000' };
  const answer = await post('/v0/b/x/o?name=open%2Fplan', { ...signed(await signUp(port)), ...start, ...headers });
  expect(new URL(String(answer['x-goog-upload-url'])).origin).toBe(address);
});

test('behind a proxy, where nobody can read the outbox, it takes no e-mails', async () => {
  const put = async (channel: string) => {
    const headers = { 'Content-Type': 'application/json', Authorization: 'Bearer owner' };
    return (
      await fetch(String(process.env.LOCAL_OUTBOX), { method: 'POST', headers, body: `{"channel":"${channel}"}` })
    ).status;
  };
  expect([await put('push'), await put('mail')]).toEqual([200, 503]);
});

test('a proxy passes on at once what comes over a channel', async () => {
  expect(await post('/google.firestore.v1.Firestore/Listen/channel?VER=8&RID=1', {})).toMatchObject({
    'x-accel-buffering': 'no',
  });
});

test.each([
  ['directly', '192.168.1.5', undefined, '192.168.1.5'],
  ['directly, with somebody else to blame', '192.168.1.5', '203.0.113.7', '192.168.1.5'],
  ['by one of their many addresses', '2001:db8:0:7:1:2:3:4', undefined, '2001:db8:0:7'],
  ['by a short one of them', '2001:db8:0:7::9', undefined, '2001:db8:0:7'],
  ['at this machine', '127.0.0.1', undefined, undefined],
  ['through a proxy on this machine', '127.0.0.1', '203.0.113.7', '203.0.113.7'],
  ['through a proxy on another one', '::ffff:172.17.0.1', '203.0.113.7', '203.0.113.7'],
  ['through both, with somebody else to blame', '127.0.0.1', '198.51.100.1, 203.0.113.7, 172.17.0.9', '203.0.113.7'],
  ['through a proxy that nobody trusts', '172.18.0.1', '203.0.113.7', '172.18.0.1'],
  ['from the network of the proxies', '127.0.0.1', '172.17.0.9', '172.17.0.9'],
])('who calls %s', (_name, remoteAddress, forwarded, address) => {
  trustProxies(['172.17.0.0/16', '2001:db8::1']);
  const headers = forwarded === undefined ? {} : { 'x-forwarded-for': forwarded };
  expect(clientAddress({ socket: { remoteAddress }, headers })).toBe(address);
});
