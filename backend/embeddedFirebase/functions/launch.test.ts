import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { vi } from 'vitest';
import { launchApart } from './launch';
import { createWorkers } from './workers';

test('functions that never end do not outlive a server that was killed', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'launch-'));
  const script = fileURLToPath(new URL('testing/parent.ts', import.meta.url));
  const server = spawn(process.execPath, ['--import', 'tsx', script, join(folder, 'pid')], { stdio: 'inherit' });
  const pid = await vi.waitFor(() => Number(readFileSync(join(folder, 'pid'), 'utf8')) || Promise.reject(), 30_000);
  expect(() => process.kill(pid, 0)).not.toThrow();
  server.kill('SIGKILL');
  await vi.waitFor(() => expect(() => process.kill(pid, 0)).toThrow('ESRCH'), 10_000);
  rmSync(folder, { recursive: true });
});

test('a call does not wait for somebody who holds its process, and who does so runs beside the others from then on', async () => {
  const workers = createWorkers(launchApart(new URL('testing/deadly.ts', import.meta.url), 'ovanto', () => {}));
  await workers.start();
  const hold = async (who: string, milliseconds: number) => {
    const answer = await workers.send({ who, name: 'holdFor', body: String(milliseconds) }, 'calls');
    answer.resume();
    return performance.now();
  };
  const holding = hold('mallory', 4000);
  await new Promise((resolve) => setTimeout(resolve, 200));
  const served = await hold('ann', 0);
  expect(served).toBeLessThan((await holding) - 500);
  expect(['mallory', 'ann'].map(workers.isSlow)).toEqual([true, false]);
  await workers.stop();
});
