import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { vi } from 'vitest';

test('functions that never end do not outlive a server that was killed', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'launch-'));
  const script = fileURLToPath(new URL('testing/parent.ts', import.meta.url));
  const server = spawn(process.execPath, ['--import', 'tsx', script, join(folder, 'pid')], { stdio: 'inherit' });
  const pid = await vi.waitFor(() => Number(readFileSync(join(folder, 'pid'), 'utf8')) || Promise.reject(), 30_000);
  expect(() => process.kill(pid, 0)).not.toThrow();
  server.kill('SIGKILL');
  await vi.waitFor(() => expect(() => process.kill(pid, 0)).toThrow('ESRCH'), 5_000);
  rmSync(folder, { recursive: true });
});
