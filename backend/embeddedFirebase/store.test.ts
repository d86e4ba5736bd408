import { existsSync, mkdtempSync, rmSync, type statfsSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { openStore } from './store';

/** In megabytes. */
const disk = vi.hoisted(() => ({ free: 1000 }));
vi.mock('node:fs', async (original) => ({
  ...(await original<typeof import('node:fs')>()),
  statfsSync: () => ({ bavail: disk.free, bsize: 1024 * 1024 }) as ReturnType<typeof statfsSync>,
}));

const folder = mkdtempSync(join(tmpdir(), 'store-'));
afterAll(() => rmSync(folder, { recursive: true }));

test('a failed commit keeps nothing of its turn and ends the store, and the file stays good', async () => {
  const onFailure = vi.fn();
  const store = openStore(folder, onFailure);
  store.migrate('notes', ['CREATE TABLE notes (text TEXT)']);
  const note = (text: string) => store.write(() => store.statement('INSERT INTO notes VALUES (?)').run(text));
  await Promise.all([note('a'), note('b')]);

  const failing = store.write(() => {
    throw new Error('The disk is full.');
  });
  const turn = await Promise.allSettled([note('c'), failing, note('d')]);
  expect(turn.map(({ status }) => status)).toEqual(['rejected', 'rejected', 'rejected']);
  await expect(note('e')).rejects.toThrow('The disk is full.');
  expect(onFailure).toHaveBeenCalledTimes(1);
  store.close();

  const again = openStore(folder);
  again.migrate('notes', ['CREATE TABLE notes (text TEXT)', 'ALTER TABLE notes ADD COLUMN at INTEGER']);
  expect(again.statement('SELECT * FROM notes').all()).toEqual([
    { text: 'a', at: null },
    { text: 'b', at: null },
  ]);
  again.close();
});

test('a full disk gets back what was kept for that, at a start and while the server runs, and leaves it again later', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const data = join(folder, 'full');
  const isKept = () => existsSync(join(data, 'reserve'));
  openStore(data).close();
  const seen = [isKept()];
  disk.free = 10;
  const store = openStore(data);
  seen.push(isKept());
  for (const free of [1000, 300, 10]) {
    disk.free = free;
    await store.write(() => store.set('news', 'x'));
    seen.push(isKept());
  }
  store.close();
  expect(seen).toEqual([true, false, true, true, false]);
  expect(warn).toHaveBeenCalledTimes(2);
  warn.mockRestore();
  disk.free = 1000;
});
