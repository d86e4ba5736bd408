import type { Json, Store } from '../contracts';
import { formatPath, type Path } from './paths';

export interface Row {
  path: string;
  json: string;
}

export interface Rows {
  /** All rows in the order of their paths. */
  all(): Iterable<Row>;
  /** To be called inside `Store.write`. `read` gives the data as they are by now. */
  save(path: Path, json: string, read: (path: Path) => Json): void;
}

/** In bytes; a work day takes half of it. */
const SMALL = 4_000;

/**
 * A row is the last write at exactly its path, and a write takes the rows below it away. So whatever lies below another
 * row is newer, and reading all in the order of their paths, from the top down, gives the tree as it was.
 */
export function openRows(store: Store): Rows {
  store.migrate('realtime', ['CREATE TABLE realtime (path TEXT PRIMARY KEY, json TEXT NOT NULL) WITHOUT ROWID']);
  // Records stay texts until somebody reads them.
  store.room.count('realtime', 'json', 1.5);

  function rowAbove(path: Path): { path: Path; size: number } | undefined {
    for (let depth = path.length - 1; depth >= 0; depth--) {
      const above = path.slice(0, depth);
      const row = store.statement('SELECT octet_length(json) AS size FROM realtime WHERE path = ?').get(rowPath(above));
      if (row) return { path: above, size: Number(row.size) };
    }
    return undefined;
  }

  function save(path: Path, json: string, read: (path: Path) => Json): void {
    const above = rowAbove(path);
    // A field of a small record goes with the whole of it: a row for each would slow every start down.
    if (above && above.size < SMALL) return save(above.path, JSON.stringify(read(above.path)), read);
    const key = rowPath(path);
    // "0" is the character after "/".
    store.statement('DELETE FROM realtime WHERE path > ? AND path < ?').run(`${key}/`, `${key}0`);
    // A removal need only be noted where something above still holds the old value.
    if (json === 'null' && !above) store.statement('DELETE FROM realtime WHERE path = ?').run(key);
    else store.statement('INSERT OR REPLACE INTO realtime VALUES (?, ?)').run(key, json);
  }

  return {
    *all() {
      for (const { path, json } of store.statement('SELECT path, json FROM realtime ORDER BY path').iterate()) {
        yield { path: String(path), json: String(json) };
      }
    },
    save,
  };
}

const rowPath = (path: Path) => (path.length === 0 ? '' : formatPath(path));
