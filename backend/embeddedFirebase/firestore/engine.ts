import { uidOf } from '../callers/uidOf';
import type { Caller, EventSink, FirestoreRules, ReadDocument, Store } from '../contracts';
import { type Access, createAccess } from './access';
import { type Change, type Document, type Documents, openDocuments } from './documents';
import { denied } from './errors';
import { createLive, type Live } from './live';
import { createNames, type Names } from './names';
import { type CompositeIndex, createIndexes } from './queries/indexes';
import { missingIndex } from './queries/plans';
import { createPatience } from './patience';
import { parseQuery, type Query, queryMessage } from './queries/query';
import { search } from './queries/search';
import { timeText } from './values/times';
import { checkCaches, checkGrowth, checkResult, checkWork } from './workload';
import { applyWrites, parseWrites, type WriteResult } from './writes';

export interface EngineOptions {
  store: Store;
  rules: FirestoreRules;
  events: EventSink;
  project: string;
  indexes: readonly CompositeIndex[];
}

/** The database itself, without any protocol. */
export interface Engine {
  readonly names: Names;
  readonly documents: Documents;
  readonly access: Access;
  readonly live: Live;
  /** All writes or none. Memory has them at once, the disk when `flushed` resolves: until then nobody may hear of them. */
  commit(writes: unknown, caller: Caller): CommitResult;
  flushed(): Promise<void>;
  /** Calls back after each commit, when the watchers have heard of it. */
  onCommit(listener: () => void): () => void;
  query(parent: unknown, structuredQuery: unknown): Query;
  search(query: Query): readonly Document[];
  mayGet(path: string, caller: Caller, read?: ReadDocument): boolean;
  mayList(query: Query, caller: Caller, read?: ReadDocument): boolean;
  /** Composite indexes that the queries seen so far would need on Firebase and that the index file lacks. */
  readonly missingIndexes: ReadonlySet<string>;
}

interface CommitResult {
  writeResults: readonly WriteResult[];
  commitTime: string;
}

/** Anybody can make up queries. */
const MOST_NOTED = 100;

export function createEngine({ store, rules, events, project, indexes: composites }: EngineOptions): Engine {
  const names = createNames(project);
  const documents = openDocuments(store);
  const indexes = createIndexes(documents, composites);
  const access = createAccess(documents);
  const live = createLive(documents, indexes);
  const listeners = new Set<() => void>();
  const missingIndexes = new Set<string>();

  const mayGet: Engine['mayGet'] = (path, caller, read = documents.get) =>
    caller === 'admin' || rules.get(path, read(path), caller, read);

  function apply(changes: readonly Change[], now: number, caller: Caller): void {
    const save = documents.apply(changes, now);
    const saved = store.write(() => {
      save();
      for (const change of changes) raiseEvents(change, events, uidOf(caller));
    });
    // Whoever answers a request awaits `flushed`, which fails as well.
    saved.catch(() => undefined);
    indexes.update(changes);
    const patience = createPatience();
    access.update(changes, patience);
    live.update(changes, patience);
    for (const listener of listeners) listener();
  }

  return {
    names,
    documents,
    access,
    live,
    missingIndexes,
    mayGet,
    mayList: (query, caller, read = documents.get) =>
      caller === 'admin' || rules.list(query.parent, queryMessage(query), caller, read),
    commit(input, caller) {
      const writes = parseWrites(input, names);
      const isClient = caller !== 'admin';
      if (isClient) checkWork(writes, documents.get);
      const now = Math.max(Date.now() * 1000, documents.version + 1);
      const { changes, results } = applyWrites(writes, now, documents.get, (path) => mayGet(path, caller));
      if (isClient) checkResult(changes);
      if (isClient && !rules.write(changes, caller, documents.get)) throw denied();
      const news = changes.filter(({ before, after }) => before !== after);
      if (isClient) checkGrowth(news, caller, store.room);
      else checkCaches(news, store.room);
      if (news.length > 0) apply(news, now, caller);
      return { writeResults: results, commitTime: timeText(now) };
    },
    flushed: () => store.flushed(),
    onCommit(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    query(parent, structuredQuery) {
      const query = parseQuery(parent, structuredQuery, names);
      const missing = missingIndex(query, indexes.composites(query.collectionId ?? ''));
      if (missing && missingIndexes.size < MOST_NOTED) missingIndexes.add(missing);
      return query;
    },
    search: (query) => search(query, documents, indexes),
  };
}

function raiseEvents({ path, before, after }: Change, events: EventSink, writer: string): void {
  const parts = path.split('/');
  for (const pattern of events.documentPatterns) {
    const matches =
      pattern.length === parts.length && pattern.every((part, i) => /^\{.*\}$/.test(part) || part === parts[i]);
    if (matches) events.add({ source: 'firestore', pattern, path, before, after, writer });
  }
}
