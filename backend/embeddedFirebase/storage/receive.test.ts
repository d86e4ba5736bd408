/*
 * Drives uploads over real connections against one suite server, which keeps its data in a
 * temporary folder and is shared by the tests here. The first test sends the Firebase client
 * through a small proxy that cuts the connection; the others speak the upload protocol directly,
 * to see how announced sizes are counted and which of many open uploads gives way.
 */
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { request } from 'node:http';
import { connect, createServer, type AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { getBytes, ref, uploadBytesResumable } from 'firebase/storage';
import { createConnect } from '../suite/client';
import { startSuiteServer } from '../suite/server';
import { onTestFinished, vi } from 'vitest';
import { pause } from '@/domain/utils/pause';
import { beginUpload, signed, signUp } from '../testing/wire';

const folder = mkdtempSync(join(tmpdir(), 'receive-'));
const server = await startSuiteServer(folder);
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** Breaks once, in the middle of a piece. The server may not hear of it. */
async function openWeakLine(isSilent: boolean) {
  // Shared by all connections of this line, while the bytes are counted for each: after the first
  // break, later ones pass unhindered.
  let isBroken = false;
  const line = createServer((near) => {
    const far = connect(server.port, '127.0.0.1');
    let passed = 0;
    near.on('data', (data) => {
      far.write(data);
      passed += data.length;
      if (isBroken || passed < 100_000) return;
      isBroken = true;
      near.destroy();
      // Without this the server's side stays open, so the piece still seems under way there when
      // the client comes back.
      if (!isSilent) far.end();
    });
    far.on('data', (data) => near.write(data)).on('error', () => near.destroy());
    near.on('error', () => {}).on('end', () => far.end());
  });
  await once(line.listen(0, '127.0.0.1'), 'listening');
  return { port: (line.address() as AddressInfo).port, wasBroken: () => isBroken, close: () => line.close() };
}

test.concurrent.each([
  ['breaks', false],
  ['breaks without a word to the server', true],
])(
  'an upload goes on after its line %s',
  async (_name, isSilent) => {
    const line = await openWeakLine(isSilent);
    const { storage, uid } = await createConnect({ port: line.port, firestorePort: server.firestorePort })();
    // The pattern repeats every 251 bytes, a prime, so a lost or doubled block of 65,536 bytes
    // would shift it by 25 and fail the comparison.
    const data = Uint8Array.from({ length: 600_000 }, (_, i) => i % 251);
    const { ref: stored } = await uploadBytesResumable(ref(storage, `open/${uid}/site.jpg`), data);
    expect(line.wasBroken()).toBe(true);
    expect(Buffer.compare(new Uint8Array(await getBytes(stored)), data)).toBe(0);
    line.close();
  },
  20_000,
);

test('films that break off at their start use up nothing of what a day allows', async () => {
  const somebody = await signUp(server.port);
  const begin = async () => (await beginUpload(server.port, somebody, 'open/film.mp4', 200 * 1024 * 1024)).status;
  const answers = [];
  // The 12 starts announce 2,400 MiB together, but only bytes that arrive are taken from the
  // allowance.
  for (let tries = 0; tries < 12; tries++) answers.push(await begin());
  expect(answers).toEqual(answers.map(() => 200));
});

test('an upload makes way for no other right after a piece that took long', async () => {
  const somebody = await signUp(server.port);
  const begin = async () =>
    (await beginUpload(server.port, somebody, 'open/film.mp4')).headers.get('x-goog-upload-url') ?? '';
  const send = (address: string, command: string) =>
    request(address, {
      method: 'POST',
      headers: { ...signed(somebody), 'X-Goog-Upload-Command': command, 'X-Goog-Upload-Offset': '0' },
    });
  const statusOf = async (call: ReturnType<typeof send>) => (await once(call.end(), 'response'))[0].statusCode;

  const film = await begin();
  const piece = send(film, 'upload');
  piece.write('half');
  const idle = await begin();
  // With film and idle that makes 50 open uploads, the most for one caller, so the next start must
  // find one to drop.
  for (let others = 2; others < 50; others++) await begin();
  await pause(100);
  onTestFinished(() => void vi.useRealTimers());
  // Only Date is faked, so sockets and timers run on. A minute is past the 30 seconds after which
  // an upload gives way; the end of the piece renews film, and idle goes instead.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
  expect(await statusOf(piece)).toBe(200);
  expect(await begin()).not.toBe('');
  expect([await statusOf(send(film, 'query')), await statusOf(send(idle, 'query'))]).toEqual([200, 404]);
});
