import { holderOf } from '../callers/holders';
import type { Store, StoredDocument } from '../contracts';
import { splitPath } from './names';
import type { Fields } from './values/values';

export interface Document extends StoredDocument {
  fields: Fields;
}

export interface Change {
  path: string;
  before: Document | null;
  after: Document | null;
}

/** The working copy in memory and its table. */
export interface Documents {
  get(path: string): Document | null;
  /** The documents of one collection by id. */
  collection(path: string): ReadonlyMap<string, Document>;
  /** The paths of all collections that hold documents. */
  collections(): readonly string[];
  /** The time of the last commit. */
  readonly version: number;
  /** Tells this database from another one under the same name, as after a reset. */
  readonly origin: string;
  /** Changes memory at once; the answer is to be called inside `Store.write`. */
  apply(changes: readonly Change[], version: number): () => void;
}

type Collection = Map<string, Document>;

/** Versions begin with the present: a client would wait for ever for results of the year 1970. */
const schema = [
  `CREATE TABLE documents (
    collection TEXT NOT NULL, id TEXT NOT NULL, fields TEXT NOT NULL, created INTEGER NOT NULL, updated INTEGER NOT NULL,
    PRIMARY KEY (collection, id)
  ) WITHOUT ROWID`,
  `CREATE TABLE document_state (origin TEXT NOT NULL, version INTEGER NOT NULL);
  INSERT INTO document_state VALUES (hex(randomblob(8)), unixepoch() * 1000000)`,
  'ALTER TABLE document_state ADD COLUMN restored INTEGER NOT NULL DEFAULT 0',
];

/** Clients may have seen what followed on a backup: they take its documents only as new ones of another database. */
const renewal = `UPDATE document_state SET origin = hex(randomblob(8)), restored = unixepoch('subsec') * 1000000`;

/** Steps from name to name along the key, so that a start does not read all rows. */
const collectionNames = `
  WITH RECURSIVE names(name) AS (
    SELECT min(collection) FROM documents
    UNION ALL
    SELECT (SELECT min(collection) FROM documents WHERE collection > name) FROM names WHERE name IS NOT NULL
  )
  SELECT name FROM names WHERE name IS NOT NULL`;

/** A collection comes into memory when it is first used: much of a large database is history that nobody opens. */
export function openDocuments(store: Store): Documents {
  store.migrate('firestore', schema);
  store.migrate(`firestore in ${store.file}`, [renewal]);
  store.room.count('documents', 'fields', 3, holderOf.document);
  const names = store.statement(collectionNames).all();
  const collections = new Map<string, Collection | null>(names.map(({ name }) => [String(name), null]));
  const state = store.statement('SELECT origin, version, restored FROM document_state').get();
  const restored = Number(state?.restored);
  // Clients take nothing that is older than what they have heard, perhaps from what a backup has replaced since.
  let version = Math.max(Number(state?.version), Date.now() * 1000);

  function load(path: string): Collection | undefined {
    const known = collections.get(path);
    if (known !== null) return known;
    const rows = store.statement('SELECT * FROM documents WHERE collection = ?').iterate(path);
    const loaded: Collection = new Map();
    for (const { id, fields, created, updated } of rows) {
      const content: Fields = JSON.parse(String(fields));
      const times = { created: Number(created), updated: Math.max(Number(updated), restored) };
      loaded.set(String(id), { path: `${path}/${id}`, fields: content, ...times });
    }
    collections.set(path, loaded);
    return loaded;
  }

  function put({ path, after }: Change): void {
    const [name, id] = splitPath(path);
    const collection = load(name) ?? new Map<string, Document>();
    if (after) collection.set(id, after);
    else collection.delete(id);
    if (collection.size > 0) collections.set(name, collection);
    else collections.delete(name);
  }

  function save({ path, after }: Change): void {
    const [collection, id] = splitPath(path);
    if (!after) store.statement('DELETE FROM documents WHERE collection = ? AND id = ?').run(collection, id);
    else {
      store
        .statement('INSERT OR REPLACE INTO documents VALUES (?, ?, ?, ?, ?)')
        .run(collection, id, JSON.stringify(after.fields), after.created, after.updated);
    }
  }

  return {
    get(path) {
      const [collection, id] = splitPath(path);
      return load(collection)?.get(id) ?? null;
    },
    collection: (path) => load(path) ?? new Map(),
    collections: () => [...collections.keys()],
    origin: String(state?.origin),
    get version() {
      return version;
    },
    apply(changes, at) {
      version = at;
      for (const change of changes) put(change);
      return () => {
        for (const change of changes) save(change);
        store.statement('UPDATE document_state SET version = ?').run(at);
      };
    },
  };
}
