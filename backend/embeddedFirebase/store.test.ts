import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { openStore } from './store';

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
