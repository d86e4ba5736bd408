/** How a healthy client fares under each attack: `npx tsx backend/bench/siege.ts [part of an attack's name]` */
import { type ChildProcess, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { beginUpload, commit, DOCUMENTS, openSocket, signUp } from '../embeddedFirebase/testing/wire';
import { attacks } from './attacks';

const PORT = Number(process.env.PORT ?? 3900);
const SECONDS = 6;
/** Beyond this the server has lost, and must not take the machine along. */
const MOST_MEGABYTES = 1200;

async function run(script: string, words: string[], settings: Record<string, string> = {}): Promise<ChildProcess> {
  const child = spawn(process.execPath, ['--import', 'tsx', join(import.meta.dirname, script), ...words], {
    env: { ...process.env, ...settings },
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  await once(child.stdout, 'data');
  return child;
}

const megabytesOf = ({ pid }: ChildProcess) => Number(execFileSync('ps', ['-o', 'rss=', '-p', String(pid)])) / 1024;

/** Writes to both databases in turn for as long as the attack lasts. */
async function besiege(server: ChildProcess, name: string): Promise<string> {
  const who = await signUp(PORT);
  const { ask, socket } = await openSocket(PORT, who);
  const writes = [
    async () => (await ask('p', { p: `DeviceTokens/${who.uid}/phone`, d: 'token' })) === 'ok',
    async () =>
      (
        await commit(
          PORT,
          [{ update: { name: `${DOCUMENTS}/UserSettings/${who.uid}`, fields: { at: { doubleValue: Date.now() } } } }],
          who,
        )
      ).ok,
  ];
  for (const write of writes) await write();
  const before = megabytesOf(server);
  const attacker = await run('attacks.ts', [String(PORT), name]);
  const end = performance.now() + SECONDS * 1000;
  const answer = (request: Promise<boolean>) =>
    Promise.race([request.catch(() => false), pause(SECONDS * 1000, false)]);
  let [worst, most, isServed] = [0, before, true];
  while (performance.now() < end && most < MOST_MEGABYTES && isServed) {
    for (const write of writes) {
      const start = performance.now();
      isServed &&= await answer(write());
      worst = Math.max(worst, performance.now() - start);
    }
    most = Math.max(most, megabytesOf(server));
    await pause(10);
  }
  isServed &&= await answer(beginUpload(PORT, who, `Media/${'b'.repeat(36)}-1`).then(({ ok }) => ok));
  attacker.kill('SIGKILL');
  socket.terminate();
  return `slowest write ${Math.round(worst)} ms, ${Math.round(most - before)} MB more${isServed ? '' : ', NOT SERVED'}`;
}

for (const name of Object.keys(attacks).filter((one) => one.includes(process.argv[2] ?? ''))) {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  const server = await run('../start.ts', [], { PORT: String(PORT), DATA_DIR: folder });
  try {
    console.log(`${name}: ${await besiege(server, name)}`);
  } finally {
    server.kill('SIGKILL');
    await once(server, 'exit');
    rmSync(folder, { recursive: true });
  }
}
process.exit(0);
