import { randomUUID } from 'node:crypto';
import type { Store, StoredObject } from '../contracts';

/** What is known of a stored file; `file` is its name on the disk. */
export interface ObjectRecord extends StoredObject {
  file: string;
  md5Hash: string;
  crc32c: string;
  cacheControl?: string;
  contentDisposition?: string;
  contentLanguage?: string;
  /** Opens the download address for everybody who has it. */
  downloadToken: string;
  createdAt: number;
  updatedAt: number;
  /** Rises with each change of the details. */
  revision: number;
}

interface Listing {
  objects: ObjectRecord[];
  folders: string[];
  /** Where the next page begins, without the prefix. */
  next?: string;
}

export interface Objects {
  get(name: string): ObjectRecord | undefined;
  /** Resolves with the record that was replaced. */
  put(object: ObjectRecord): Promise<ObjectRecord | undefined>;
  change(name: string, change: (object: ObjectRecord) => ObjectRecord): Promise<ObjectRecord | undefined>;
  remove(name: string): Promise<void>;
  /** Names with this prefix in order; those with a delimiter after it are summed up as folders. */
  list(options: { prefix: string; delimiter?: string; most: number; from?: string }): Listing;
  usesFile(file: string): boolean;
  count(): number;
  /**
   * Files that no object names: not yet, or no longer. A crash may leave them on the disk, and the next start can tell them
   * from those of a database that is not here.
   */
  readonly loose: {
    all(): string[];
    /** To be called before the file gets its place on the disk. */
    add(file: string): Promise<void>;
    /** Once it is gone from there. */
    forget(file: string): Promise<void>;
  };
}

const AFTER_ALL = '\u{10ffff}';

export function openObjects(store: Store): Objects {
  store.migrate('objects', [
    'CREATE TABLE objects (name TEXT PRIMARY KEY, file TEXT NOT NULL UNIQUE, json TEXT NOT NULL) WITHOUT ROWID',
    'CREATE TABLE loose_files (file TEXT PRIMARY KEY) WITHOUT ROWID',
  ]);
  const read = (row: Record<string, unknown> | undefined): ObjectRecord | undefined =>
    row && JSON.parse(String(row.json));
  const get = (name: string) => read(store.statement('SELECT json FROM objects WHERE name = ?').get(name));
  const save = (object: ObjectRecord) =>
    store
      .statement('INSERT OR REPLACE INTO objects VALUES (?, ?, ?)')
      .run(object.name, object.file, JSON.stringify(object));
  const loosen = (file: string) => void store.statement('INSERT OR IGNORE INTO loose_files VALUES (?)').run(file);
  const settle = (file: string) => void store.statement('DELETE FROM loose_files WHERE file = ?').run(file);
  const following = (from: string, end: string) =>
    read(store.statement('SELECT json FROM objects WHERE name >= ? AND name < ? ORDER BY name LIMIT 1').get(from, end));

  return {
    get,
    async put(object) {
      let replaced: ObjectRecord | undefined;
      await store.write(() => {
        replaced = get(object.name);
        save(object);
        settle(object.file);
        if (replaced) loosen(replaced.file);
      });
      return replaced;
    },
    async change(name, change) {
      let changed: ObjectRecord | undefined;
      await store.write(() => {
        const object = get(name);
        changed = object && change(object);
        if (changed) save(changed);
      });
      return changed;
    },
    remove: (name) =>
      store.write(() => {
        const object = get(name);
        if (object) loosen(object.file);
        store.statement('DELETE FROM objects WHERE name = ?').run(name);
      }),
    list({ prefix, delimiter, most, from = '' }) {
      const listing: Listing = { objects: [], folders: [] };
      const end = prefix + AFTER_ALL;
      let position = prefix + from;
      for (;;) {
        const object = following(position, end);
        if (!object) return listing;
        if (listing.objects.length + listing.folders.length >= most)
          return { ...listing, next: object.name.slice(prefix.length) };
        const cut = delimiter ? object.name.indexOf(delimiter, prefix.length) : -1;
        if (cut < 0) {
          listing.objects.push(object);
          // No name has a character as small as this one.
          position = `${object.name}\x01`;
        } else {
          const folder = object.name.slice(0, cut + 1);
          listing.folders.push(folder);
          position = folder + AFTER_ALL;
        }
      }
    },
    count: () => Number(store.statement('SELECT COUNT(*) AS count FROM objects').get()?.count),
    usesFile: (file) => store.statement('SELECT 1 FROM objects WHERE file = ?').get(file) !== undefined,
    loose: {
      all: () =>
        store
          .statement('SELECT file FROM loose_files')
          .all()
          .map(({ file }) => String(file)),
      add: (file) => store.write(() => loosen(file)),
      forget: (file) => store.write(() => settle(file)),
    },
  };
}

export const newDownloadToken = () => randomUUID();
