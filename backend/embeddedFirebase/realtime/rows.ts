import { holderOf } from '../callers/holders';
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
  store.room.count('realtime', 'json', 1.5, holderOf.value);

  /** The nearest row further up. */
  function rowAbove(path: Path): { path: Path; size: number } | undefined {
    if (path.length === 0) return undefined;
    const above = path.map((_, depth) => rowPath(path.slice(0, depth)));
    const row = store.statement(nearest(above.length)).get(...above);
    return row && { path: path.slice(0, above.indexOf(String(row.path))), size: Number(row.size) };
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

const nearest = (count: number) =>
  `SELECT path, octet_length(json) AS size FROM realtime WHERE path IN (?${', ?'.repeat(count - 1)}) ORDER BY path DESC LIMIT 1`;

const rowPath = (path: Path) => (path.length === 0 ? '' : formatPath(path));
