import { holderOf } from './callers/holders';
import type { Store } from './contracts';

/** Records kept in memory and, as JSON, in a table of their own. */
export interface Records<T> {
  readonly all: ReadonlyMap<string, T>;
  /** Both change `all` at once and resolve when the change is on disk. */
  set(key: string, record: T): Promise<void>;
  delete(key: string): Promise<void>;
}

export function openRecords<T>(store: Store, table: string): Records<T> {
  store.migrate(table, [`CREATE TABLE ${table} (key TEXT PRIMARY KEY, json TEXT NOT NULL) WITHOUT ROWID`]);
  store.room.count(table, 'json', 3, holderOf.record);
  const all = new Map<string, T>();
  for (const row of store.statement(`SELECT key, json FROM ${table}`).iterate()) {
    all.set(String(row.key), JSON.parse(String(row.json)));
  }
  return {
    all,
    set(key, record) {
      all.set(key, record);
      const json = JSON.stringify(record);
      return store.write(() => store.statement(`INSERT OR REPLACE INTO ${table} VALUES (?, ?)`).run(key, json));
    },
    delete(key) {
      all.delete(key);
      return store.write(() => store.statement(`DELETE FROM ${table} WHERE key = ?`).run(key));
    },
  };
}
