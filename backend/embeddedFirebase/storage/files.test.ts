import { mkdtempSync, rmSync } from 'node:fs';
import * as fs from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { openFiles } from './files';

vi.mock(import('node:fs/promises'), async (original) => ({ ...(await original()), statfs: vi.fn() }));

test('files leave room on the disk for the database', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'files-'));
  const file = await openFiles(folder).create();
  const write = (free: number, isStranger = false) => {
    vi.mocked(fs.statfs).mockResolvedValue({ bavail: free, bsize: 1024 * 1024 } as never);
    return file.append(
      (async function* () {
        yield Buffer.from('x');
      })(),
      100,
      isStranger,
    );
  };
  await write(1000);
  const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
  for (const _ of ['told', 'not again']) await expect(write(100)).rejects.toThrow('disk is full');
  expect(log.mock.calls).toEqual([[expect.stringContaining('256 MB')]]);
  await write(2048, true);
  await expect(write(2047, true)).rejects.toThrow('disk is full');
  expect(log).toHaveBeenLastCalledWith(expect.stringContaining('no company'));
  log.mockRestore();
  expect(file.size).toBe(2);
  await file.discard();
  rmSync(folder, { recursive: true });
});
