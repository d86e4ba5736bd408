import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { vi } from 'vitest';
import { openStore } from '../store';
import { createStorage } from '.';
import { openFiles } from './files';
import { openObjects } from './objects';
import { keepUpload, type StorageService } from './service';

async function upload(service: StorageService, name: string): Promise<void> {
  const file = await service.files.create();
  await file.append(
    (async function* () {
      yield Buffer.from(name);
    })(),
    100,
  );
  await keepUpload(service, name, 'admin', {}, file);
}

/** `stop` is where the process ends. */
type Crash = (service: StorageService, stop: () => Promise<never>) => Promise<void>;

test.each<[string, Crash, left: string[]]>([
  [
    'as it was stored',
    (service, put) => upload({ ...service, objects: { ...service.objects, put } }, 'new'),
    ['old', 'other'],
  ],
  [
    'as another replaced it',
    (service, remove) => upload({ ...service, files: { ...service.files, remove } }, 'old'),
    ['old', 'other'],
  ],
  ['as it was deleted', ({ objects }) => objects.remove('old'), ['other']],
])('the next start removes a file that a crash has cut off %s, and no other', async (_, crash, left) => {
  const folder = mkdtempSync(join(tmpdir(), 'crash-'));
  const countFiles = () =>
    readdirSync(join(folder, 'objects'), { recursive: true, withFileTypes: true }).filter((one) => one.isFile()).length;
  const common = { addressFor: () => '', allow: () => {}, isStranger: () => false, largest: 100 };
  const store = openStore(folder);
  const service = { objects: openObjects(store), files: openFiles(join(folder, 'objects')), ...common };
  for (const name of ['old', 'other']) await upload(service, name);
  await new Promise<void>((resolve) => {
    const stop = () => {
      resolve();
      return new Promise<never>(() => {});
    };
    void crash(service, stop).then(resolve);
  });
  expect(countFiles()).toBe(left.length + 1);
  store.close();

  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const next = openStore(folder);
  const rules = { allows: () => true };
  const storage = createStorage({ store: next, folder, rules, read: () => null, verify: () => null, ...common });
  await vi.waitFor(() => expect(countFiles()).toBe(left.length));
  const { objects } = openObjects(next).list({ prefix: '', most: 10 });
  expect(objects.map(({ name }) => name)).toEqual(left);
  expect(readdirSync(join(folder, 'objects'), { recursive: true }).map((path) => basename(String(path)))).toEqual(
    expect.arrayContaining(objects.map(({ file }) => file)),
  );
  await storage.stop();
  expect(warn).not.toHaveBeenCalled();
  next.close();
  rmSync(folder, { recursive: true });
});
