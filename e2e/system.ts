import { spawn, spawnSync } from 'node:child_process';
import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { freePort } from '../backend/embeddedFirebase/suite/freePort';
import { slowLine } from './slowLine';

const script = (name: string) => join(process.cwd(), 'scripts', `${name}.mjs`);

interface SystemOptions {
  demo?: boolean;
  /** May put data into the folder first. */
  fill?: (folder: string) => Promise<void>;
  /** With these the system gets a build of its own, since the other journeys share theirs. */
  settings?: Record<string, string>;
  /** Milliseconds until an answer comes; the journeys can also be run with the variable of this name. */
  roundTrip?: number;
}

const { ROUND_TRIP, LINE_RATE } = process.env;

/** The whole system as `npm start` runs it, with empty data or with the demo company. */
export const startSystem = async ({ demo, fill, settings, roundTrip = Number(ROUND_TRIP) }: SystemOptions = {}) => {
  const folder = mkdtempSync(join(tmpdir(), 'ovanto-'));
  const port = await freePort();
  const url = `http://localhost:${port}`;
  const own = settings && { ...settings, WEB_DIR: mkdtempSync(join(tmpdir(), 'ovanto-web-')) };
  const env = { ...process.env, ...own, PORT: String(port), WEB_URL: url, DATA_DIR: folder };
  await fill?.(folder);
  const seeded = !fill && process.env.DEMO_DATA;
  if (demo && seeded) cpSync(seeded, folder, { recursive: true });
  else if (demo) seedDemo(folder);
  let end = await startServer(env, url);
  const line = roundTrip ? await slowLine(port, roundTrip / 2, Number(LINE_RATE)) : undefined;
  const stop = async () => {
    line?.close();
    await end();
    rmSync(folder, { recursive: true });
    if (own) rmSync(own.WEB_DIR, { recursive: true });
  };
  /** With the same data. */
  const restart = async (changes: Record<string, string>) => {
    await end();
    end = await startServer({ ...env, ...changes }, url);
  };
  return { url, line, restart, stop };
};

/** Resolves once it can be called, to the way to end it. */
async function startServer(env: NodeJS.ProcessEnv, url: string): Promise<() => Promise<void>> {
  const server = spawn(process.execPath, [script('start')], { env, stdio: ['ignore', 'pipe', 'inherit'] });
  const ended = new Promise<void>((done) => server.once('exit', () => done()));
  await new Promise<void>((ready, failed) => {
    server.stdout.on('data', (text) => String(text).includes(url) && ready());
    server.once('exit', (code) => failed(new Error(`The system ended with ${code}.`)));
  });
  return () => {
    server.kill();
    return ended;
  };
}

export function seedDemo(folder: string, settings?: Record<string, string>): void {
  const env = { ...process.env, ...settings, DATA_DIR: folder };
  const { status } = spawnSync(process.execPath, [script('seed')], { env, stdio: ['ignore', 'ignore', 'inherit'] });
  if (status !== 0) throw new Error('The demo company could not be made.');
}
