import { randomBytes } from 'node:crypto';
import type { Document } from './documents';
import type { Engine } from './engine';
import { aborted, invalid } from './errors';
import type { Query } from './queries/query';

/** Remembers what server code read in a transaction, and refuses its commit when that has changed since. */
export interface Transactions {
  begin(): string;
  read(id: unknown, path: string, document: Document | null): void;
  search(id: unknown, query: Query, results: readonly Document[]): void;
  /** Ends the transaction; throws when it has to run again. */
  check(id: unknown): void;
  end(id: unknown): void;
}

interface Reads {
  begun: number;
  documents: Map<string, Document | null>;
  queries: [Query, readonly Document[]][];
}

const longest = 5 * 60_000;

export function createTransactions(engine: Engine): Transactions {
  const open = new Map<unknown, Reads>();

  function readsOf(id: unknown): Reads {
    const reads = open.get(id);
    // Clients repeat a transaction when they find these words.
    if (!reads) throw invalid('The referenced transaction has expired or is no longer valid.');
    return reads;
  }

  return {
    begin() {
      for (const [id, { begun }] of open) if (begun < Date.now() - longest) open.delete(id);
      const id = randomBytes(12).toString('base64');
      open.set(id, { begun: Date.now(), documents: new Map(), queries: [] });
      return id;
    },
    read: (id, path, document) => void readsOf(id).documents.set(path, document),
    search: (id, query, results) => void readsOf(id).queries.push([query, results]),
    check(id) {
      const { documents, queries } = readsOf(id);
      open.delete(id);
      // A change replaces the document in memory, so the same object is the same version.
      const changed =
        [...documents].some(([path, document]) => engine.documents.get(path) !== document) ||
        queries.some(([query, results]) => !sameDocuments(engine.search(query), results));
      if (changed) throw aborted('Another transaction changed what this one has read.');
    },
    end: (id) => void open.delete(id),
  };
}

const sameDocuments = (a: readonly Document[], b: readonly Document[]) =>
  a.length === b.length && a.every((document, i) => document === b[i]);
