import { spawn } from 'node:child_process';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { freePort } from '../backend/embeddedFirebase/suite/freePort';

const folder = mkdtempSync(join(tmpdir(), 'start-'));
const port = await freePort();
const settings = { PORT: String(port), WEB_URL: `http://localhost:${port}`, DATA_DIR: join(folder, 'data') };

/** `npm start`, and all that it says. */
function npmStart(changes: Record<string, string> = {}) {
  const child = spawn('npm', ['start'], { env: { ...process.env, ...settings, ...changes } });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (part) => (output += part));
  return { child, said: () => output, ended: new Promise((resolve) => child.once('close', () => resolve(output))) };
}

const first = npmStart();
beforeAll(() => vi.waitFor(() => expect(first.said()).toContain('is ready'), 60_000));
afterAll(() => rmSync(folder, { recursive: true }));

test.each([
  ['for a port that is taken', {}, `Port ${port} is taken`],
  ['for data in use', { PORT: String(await freePort()) }, 'Another server is running on the data folder'],
  ['for no port', { PORT: '80800', DATA_DIR: join(folder, 'other') }, 'PORT must be a number up to 65535.'],
])('a start %s ends before it builds anything', async (_name, changes, reason) => {
  const build = join(folder, 'web');
  expect(await npmStart({ ...changes, WEB_DIR: build }).ended).toContain(reason);
  expect(existsSync(build)).toBe(false);
});

test('whoever ends `npm start` ends the server', async () => {
  first.child.kill();
  await first.ended;
  await vi.waitFor(() => expect(fetch(settings.WEB_URL)).rejects.toThrow(), 5000);
});
