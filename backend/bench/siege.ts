/** How a healthy client fares under each attack: `npx tsx backend/bench/siege.ts [part of an attack's name]` */
import { type ChildProcess, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { comeFrom } from '../embeddedFirebase/testing/wire';
import { attacks } from './attacks';
import type { Hashing } from './besieged';
import { openCompany, type Request } from './bystander';

const PORT = Number(process.env.PORT ?? 3900);
const SECONDS = 10;
const PAUSE = 50;
/** Beyond this the server has lost, and must not take the machine along. */
const MOST_MEGABYTES = 1200;

async function run(script: string, words: string[], settings: Record<string, string> = {}): Promise<ChildProcess> {
  const child = spawn(process.execPath, ['--import', 'tsx', join(import.meta.dirname, script), ...words], {
    env: { ...process.env, ...settings },
    stdio: ['ignore', 'pipe', 'ignore', 'ipc'],
  });
  await once(child.stdout ?? child, 'data');
  return child;
}

/** Of the process that answers calls. */
function findFunctions({ pid }: ChildProcess): number {
  const children = execFileSync('ps', ['-ww', '-o', 'pid=,args=', '--ppid', String(pid)], { encoding: 'utf8' });
  return parseInt(children.split('\n').find((line) => line.includes(' calls ')) ?? '', 10);
}

/** Tells again and again how many megabytes a process takes. Asking from here would hold up the company's people. */
async function watchMemory({ pid }: ChildProcess, tell: (megabytes: number) => void): Promise<void> {
  const meter = spawn('sh', ['-c', `while ps -o rss= -p ${pid}; do sleep 0.1; done`]);
  meter.stdout.on('data', (kilobytes) => tell(parseInt(kilobytes, 10) / 1024));
  await once(meter.stdout, 'data');
}

/** For how many ms these processes have been ready to run while other programs had the processors. Only Linux tells. */
function heldUp(pids: readonly number[]): number {
  const files = pids.map((pid) => `/proc/${pid}/schedstat`).filter((file) => existsSync(file));
  return files.reduce((sum, file) => sum + Number(readFileSync(file, 'utf8').split(' ')[1]) / 1e6, 0);
}

/**
 * The longest that anybody waited for the server, in ms, on a machine that has time for it. Infinity when it refused or did not
 * answer. `workIn` tells how much of that time was work on the request itself.
 */
async function repeat(
  pids: readonly number[],
  request: Request,
  end: number,
  workIn = (_start: number, _end: number) => 0,
): Promise<number> {
  let worst = 0;
  while (Date.now() < end) {
    const [start, heldBefore] = [Date.now(), heldUp(pids)];
    const isServed = await Promise.race([request().catch(() => false), pause(2 * SECONDS * 1000, false)]);
    if (!isServed) return Infinity;
    const [answered, held] = [Date.now(), heldUp(pids) - heldBefore];
    await pause(PAUSE);
    worst = Math.max(worst, answered - start - held - workIn(start, answered));
  }
  return worst;
}

/** What the server does by itself. For all else it asks its functions. */
const OWN = ['record', 'document', 'sign-in', 'upload'];

/** The company's people go on with everything, each with one thing, for as long as the attack lasts. */
async function besiege(server: ChildProcess, name: string): Promise<string> {
  const requests = Object.entries(await openCompany(PORT));
  for (const [, request] of requests) await request();
  let most = 0;
  await watchMemory(server, (megabytes) => {
    most = Math.max(most, megabytes);
    if (most > MOST_MEGABYTES) server.kill('SIGKILL');
  });
  const before = most;
  const hashings: Hashing[] = [];
  server.on('message', (hashing: Hashing) => hashings.push(hashing));
  const hashedIn = (from: number, to: number) =>
    hashings.findLast(({ begin, milliseconds }) => begin >= from && begin + milliseconds <= to)?.milliseconds ?? 0;
  const all = [server.pid ?? 0, findFunctions(server)];
  const own = all.slice(0, 1);
  const [began, heldBefore] = [Date.now(), heldUp(own)];
  const attacker = await run('attacks.ts', [String(PORT), name]);
  const end = Date.now() + SECONDS * 1000;
  const waits = await Promise.all(
    requests.map(([kind, request]) =>
      repeat(OWN.includes(kind) ? own : all, request, end, kind === 'sign-in' ? hashedIn : undefined),
    ),
  );
  attacker.kill('SIGKILL');
  const share = Math.round((100 * (heldUp(own) - heldBefore)) / (Date.now() - began));
  const told = requests.map(([kind], index) => {
    const wait = waits[index] ?? Infinity;
    return `${kind} ${wait === Infinity ? 'NOT SERVED' : Math.round(wait)}`;
  });
  const hashed = Math.max(...hashings.map(({ milliseconds }) => milliseconds));
  return `${told.join(', ')} ms, and up to ${hashed} ms to hash a password; ${Math.round(most - before)} MB more; other programs held the server up for ${share} % of the time`;
}

comeFrom('198.51.100.7');
for (const name of Object.keys(attacks).filter((one) => one.includes(process.argv[2] ?? ''))) {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  const server = await run('besieged.ts', [], { PORT: String(PORT), DATA_DIR: folder });
  try {
    console.log(`${name}: ${await besiege(server, name)}`);
  } finally {
    server.kill('SIGKILL');
    if (server.exitCode === null && server.signalCode === null) await once(server, 'exit');
    rmSync(folder, { recursive: true });
  }
}
process.exit(0);
