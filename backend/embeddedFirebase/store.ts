import { accessSync, chmodSync, constants, mkdirSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync, type DatabaseSyncInstance } from '@photostructure/sqlite';
import type { Store } from './contracts';
import { openDisk } from './disk';
import { createRoom, roomInHeap } from './room';

export interface OpenStore extends Store {
  readonly folder: string;
  /** Writes what is queued and closes the file. */
  close(): void;
}

interface Waiter {
  resolve(): void;
  reject(error: Error): void;
}

/**
 * Opens the database file in `folder`. Memory runs ahead of the disk by one turn of the event loop. When a commit
 * fails, the two no longer agree: every later write is refused and `onFailure` must end the service.
 */
export function openStore(
  folder: string,
  onFailure: (error: Error) => void = () => undefined,
  room = roomInHeap(),
): OpenStore {
  const file = join(folder, 'ovanto.sqlite');
  mkdirSync(folder, { recursive: true });
  // It holds everybody's data, and the secret with which sign-ins are made.
  keepPrivate(folder, 0o700);
  // A full disk gets back some room with this, which the next step needs.
  const disk = openDisk(folder);
  const database = openFile(folder, file);
  const statements = new Map<string, ReturnType<Store['statement']>>();
  let changes: (() => void)[] = [];
  let waiters: Waiter[] = [];
  let scheduled = false;
  let failure: Error | undefined;

  const statement: Store['statement'] = (sql) => {
    const known = statements.get(sql) ?? database.prepare(sql);
    statements.set(sql, known);
    return known;
  };

  /** All of it or nothing. */
  function commit(work: () => void): void {
    database.exec('BEGIN');
    try {
      work();
      database.exec('COMMIT');
    } catch (error) {
      // A full disk may have ended it by itself.
      if (database.isTransaction) database.exec('ROLLBACK');
      throw error;
    }
  }

  function flush(): void {
    const [group, waiting] = [changes, waiters];
    [changes, waiters, scheduled] = [[], [], false];
    try {
      if (failure) throw failure;
      if (group.length > 0) {
        disk.check();
        commit(() => group.forEach((change) => change()));
        disk.committed(unused());
      }
    } catch (caught) {
      const error = caught instanceof Error ? caught : new Error(String(caught));
      for (const waiter of waiting) waiter.reject(error);
      if (failure) return;
      failure = error;
      onFailure(error);
      return;
    }
    for (const waiter of waiting) waiter.resolve();
  }

  function flushed(): Promise<void> {
    if (!scheduled) {
      scheduled = true;
      setImmediate(flush);
    }
    const done = new Promise<void>((resolve, reject) => waiters.push({ resolve, reject }));
    // Not every writer waits; a failure also arrives at `onFailure`.
    done.catch(() => undefined);
    return done;
  }

  const pageSize = Number(statement('PRAGMA page_size').get()?.page_size);
  const unused = () => pageSize * Number(statement('PRAGMA freelist_count').get()?.freelist_count);
  disk.committed(unused());
  const { ino, birthtimeMs } = statSync(file);
  return {
    folder,
    file: `${ino}-${birthtimeMs}`,
    room: createRoom(database, room, disk),
    statement,
    flushed,
    write(change) {
      if (!failure) changes.push(change);
      return flushed();
    },
    migrate(service, steps) {
      const key = `schema:${service}`;
      const done = Number(readValue(key) ?? 0);
      if (steps.length <= done) return;
      commit(() => {
        for (const step of steps.slice(done)) database.exec(step);
        writeValue(key, String(steps.length));
      });
    },
    get: readValue,
    set: writeValue,
    close() {
      flush();
      disk.close();
      database.close();
    },
  };

  function readValue(key: string): string | undefined {
    const row = statement('SELECT value FROM settings WHERE key = ?').get(key);
    return row && String(row.value);
  }

  function writeValue(key: string, value: string | undefined): void {
    if (value === undefined) statement('DELETE FROM settings WHERE key = ?').run(key);
    else statement('INSERT OR REPLACE INTO settings VALUES (?, ?)').run(key, value);
  }
}

function openFile(folder: string, file: string): DatabaseSyncInstance {
  // SQLite would take what somebody else has put back here for a fault of the disk.
  for (const name of readdirSync(folder)) {
    if (/^(ovanto\.sqlite|objects)/.test(name)) accessSync(join(folder, name), constants.R_OK | constants.W_OK);
  }
  const database = new DatabaseSync(file);
  keepPrivate(file, 0o600);
  // Two servers on one file would each serve their own memory: the second must not start.
  database.exec('PRAGMA locking_mode = EXCLUSIVE');
  // A quarter of a page is the most that a record may take: larger ones get pages of their own, which are read whenever
  // others are looked for. It counts for new files only.
  database.exec('PRAGMA page_size = 16384');
  // In KB. Records are written at random places of the file.
  database.exec('PRAGMA cache_size = -16000');
  database.exec('PRAGMA journal_mode = WAL');
  database.exec('PRAGMA synchronous = FULL');
  // In pages. When so many have gathered in the log, a commit moves them to the file, and everybody waits.
  database.exec('PRAGMA wal_autocheckpoint = 500');
  database.exec('CREATE TABLE IF NOT EXISTS settings (key TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID');
  return database;
}

const SHARED_FOLDER = 0o1000;

/** What belongs to somebody else, as a mounted folder may, or to everybody, as /tmp does, stays as it is. */
function keepPrivate(path: string, mode: number): void {
  const { uid, mode: present } = statSync(path);
  if (uid === process.getuid?.() && !(present & SHARED_FOLDER)) chmodSync(path, mode);
}
