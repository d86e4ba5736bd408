import type { Caller } from '../../contracts';
import { HttpError } from '../../http';
import type { Document } from '../documents';
import type { Engine } from '../engine';
import { denied, invalid, publicError, rpcCode } from '../errors';
import { aggregate } from '../queries/aggregate';
import type { Query } from '../queries/query';
import { createTransactions } from '../transactions';
import { parseMask } from '../values/fieldPaths';
import { timeText } from '../values/times';
import { asList, asRecord, asText, type Message } from '../wire';
import { documentMessage } from './messages';

/** A list is a stream of answers. */
type Answer = Message | readonly Message[];
/** Answers what is one request and no stream, under the name that it has in a web address. */
export type Call = (name: string, request: Message, caller: Caller) => Promise<Answer>;

type Methods = Record<string, (request: Message, caller: Caller) => Answer>;

const MOST_AT_ONCE = 500;

export function createCall(engine: Engine): Call {
  const methods = new Map(Object.entries({ ...readsAndWrites(engine), ...listings(engine) }));
  return async (name, request, caller) => {
    const method = methods.get(name);
    if (!method) throw new HttpError(501, 'UNIMPLEMENTED', `There is no method "${name}".`);
    const answer = method(request, caller);
    await engine.flushed();
    return answer;
  };
}

function readsAndWrites(engine: Engine): Methods {
  const { names, documents } = engine;
  const transactions = createTransactions(engine);
  const readTime = () => timeText(documents.version);

  /** Clients name the versions that they have read; only for server code are they remembered here. */
  function begin(caller: Caller): string {
    if (caller !== 'admin') throw denied();
    return transactions.begin();
  }

  /** Reads inside a transaction name it, or ask for a new one, which the first answer then names. */
  function transactionOf(
    { transaction, newTransaction }: Message,
    caller: Caller,
  ): { id: unknown; begun: readonly Message[] } {
    if (!newTransaction) return { id: transaction || undefined, begun: [] };
    const id = begin(caller);
    return { id, begun: [{ transaction: id }] };
  }

  function list(query: Query, caller: Caller): readonly Document[] {
    if (!engine.mayList(query, caller)) throw denied();
    return engine.search(query);
  }

  return {
    batchGet(request, caller) {
      const { id, begun } = transactionOf(request, caller);
      const mask = parseMask(request.mask);
      const wanted = asList(request.documents, 'documents');
      if (caller !== 'admin' && wanted.length > MOST_AT_ONCE)
        throw invalid(`At most ${MOST_AT_ONCE} documents at once.`);
      const answers = [...new Set(wanted)].map((name) => {
        const path = names.document(name);
        if (!engine.mayGet(path, caller)) throw denied();
        const document = documents.get(path);
        if (id) transactions.read(id, path, document);
        const found = document ? { found: documentMessage(document, names, mask) } : { missing: names.full(path) };
        return { ...found, readTime: readTime() };
      });
      return [...begun, ...answers];
    },
    runQuery(request, caller) {
      const { id, begun } = transactionOf(request, caller);
      const query = engine.query(request.parent, request.structuredQuery);
      const results = list(query, caller);
      if (id) transactions.search(id, query, results);
      const answers = results.map((document) => ({
        document: documentMessage(document, names, query.select),
        readTime: readTime(),
      }));
      return [...begun, ...(answers.length > 0 ? answers : [{ readTime: readTime() }])];
    },
    runAggregationQuery(request, caller) {
      const { id, begun } = transactionOf(request, caller);
      const { structuredQuery, aggregations } = asRecord(
        request.structuredAggregationQuery,
        'structuredAggregationQuery',
      );
      const query = engine.query(request.parent, structuredQuery);
      const results = list(query, caller);
      if (id) transactions.search(id, query, results);
      return [...begun, { result: { aggregateFields: aggregate(results, aggregations) }, readTime: readTime() }];
    },
    beginTransaction: (_request, caller) => ({ transaction: begin(caller) }),
    commit({ transaction, writes }, caller) {
      if (transaction) transactions.check(transaction);
      return { ...engine.commit(writes, caller) };
    },
    rollback({ transaction }) {
      transactions.end(transaction);
      return {};
    },
    /** Each write for itself: one that fails does not hold back the others. */
    batchWrite({ writes }, caller) {
      if (caller !== 'admin') throw denied();
      const outcomes = asList(writes, 'writes').map((write) => {
        try {
          return { result: engine.commit([write], caller).writeResults[0] ?? {}, status: { code: 0 } };
        } catch (error) {
          const failure = publicError(error);
          return { result: {}, status: { code: rpcCode(failure), message: failure.message } };
        }
      });
      return { writeResults: outcomes.map(({ result }) => result), status: outcomes.map(({ status }) => status) };
    },
  };
}

/** What only server code may ask: the names of whatever exists. */
function listings({ names, documents }: Engine): Methods {
  const below = (parent: string) => (parent === '' ? '' : `${parent}/`);

  return {
    listCollectionIds(request, caller) {
      if (caller !== 'admin') throw denied();
      const prefix = below(names.parent(request.parent));
      const inside = documents.collections().filter((path) => path.startsWith(prefix));
      const ids = new Set(inside.map((path) => path.slice(prefix.length).split('/')[0] ?? ''));
      return { collectionIds: [...ids].sort() };
    },
    listDocuments(request, caller) {
      if (caller !== 'admin') throw denied();
      const collection = below(names.parent(request.parent)) + asText(request.collectionId, 'collectionId');
      const mask = parseMask(request.mask);
      const stored = [...documents.collection(collection).values()].map((document) =>
        documentMessage(document, names, mask),
      );
      if (!request.showMissing) return { documents: stored };
      // A document that does not exist can still have collections below it.
      const parents = documents.collections().filter((path) => path.startsWith(`${collection}/`));
      const ids = new Set(parents.map((path) => path.slice(collection.length + 1).split('/')[0] ?? ''));
      const absent = [...ids].filter((id) => !documents.collection(collection).has(id));
      return { documents: [...stored, ...absent.map((id) => ({ name: names.full(`${collection}/${id}`) }))] };
    },
  };
}
