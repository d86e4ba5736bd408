import type { Store } from '../contracts';
import { formatPath, type Path } from './paths';

export interface Row {
  path: string;
  json: string;
}

export interface Rows {
  /** All rows in the order of their paths. */
  all(): Iterable<Row>;
  /** To be called inside `Store.write`. */
  save(path: Path, json: string): void;
}

/**
 * A row is the last write at exactly its path, and a write takes the rows below it away. So whatever lies below another
 * row is newer, and reading all in the order of their paths, from the top down, gives the tree as it was.
 */
export function openRows(store: Store): Rows {
  store.migrate('realtime', ['CREATE TABLE realtime (path TEXT PRIMARY KEY, json TEXT NOT NULL) WITHOUT ROWID']);

  const hasRowAbove = (path: Path) =>
    path.some((_key, depth) => {
      const row = store.statement('SELECT json FROM realtime WHERE path = ?').get(rowPath(path.slice(0, depth)));
      return row !== undefined && row.json !== 'null';
    });

  return {
    *all() {
      for (const { path, json } of store.statement('SELECT path, json FROM realtime ORDER BY path').iterate()) {
        yield { path: String(path), json: String(json) };
      }
    },
    save(path, json) {
      const key = rowPath(path);
      // "0" is the character after "/".
      store.statement('DELETE FROM realtime WHERE path > ? AND path < ?').run(`${key}/`, `${key}0`);
      // A removal need only be noted where something above still holds the old value.
      if (json === 'null' && !hasRowAbove(path)) store.statement('DELETE FROM realtime WHERE path = ?').run(key);
      else store.statement('INSERT OR REPLACE INTO realtime VALUES (?, ?)').run(key, json);
    },
  };
}

const rowPath = (path: Path) => (path.length === 0 ? '' : formatPath(path));
