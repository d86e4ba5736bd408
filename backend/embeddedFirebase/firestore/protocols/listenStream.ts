import { awaitTurn, type Share } from '../../callers/shares';
import type { Caller, ReadDocument } from '../../contracts';
import type { Document } from '../documents';
import type { Engine } from '../engine';
import { denied, invalid, publicError, rpcCode } from '../errors';
import type { Watcher } from '../live';
import type { Follower } from '../patience';
import { isLimited } from '../queries/query';
import type { FieldPath } from '../values/fieldPaths';
import { microseconds, parseTime, timeText } from '../values/times';
import { asCount, asList, asRecord, type Message } from '../wire';
import { documentMessage } from './messages';
import type { Session, Stream } from './stream';

/** What a client asks to follow: one document or the results of a query. */
interface Source {
  allowed(read: ReadDocument): boolean;
  read(): readonly Document[];
  watch(watcher: Watcher, follower: Follower): () => void;
  select?: readonly FieldPath[];
  limited: boolean;
}

const MOST_TARGETS = 1000;
/** What each takes, in bytes, and how many for a letter of its request: filters are kept as they are tried. */
const TARGET = { alone: 4096, letter: 5 };

/** Sends each target's documents and then its changes, one snapshot for every commit. */
export function openListenStream(engine: Engine, stream: Stream, caller: Caller, share?: Share): Session {
  const { documents, names } = engine;
  const targets = new Map<number, () => void>();
  let held = 0;
  let changes: Message[] = [];
  let sent = Promise.resolve();
  const follower: Follower = {
    account: caller === 'admin' ? caller : (caller?.sub ?? ''),
    cutOff() {
      end();
      stream.close();
    },
  };

  const stopCommits = engine.onCommit(() => {
    if (changes.length === 0) return;
    deliver([...changes, snapshot()]);
    changes = [];
  });

  /** A client must not see what a crash could still undo. */
  function deliver(messages: readonly Message[]): void {
    const flushed = engine.flushed();
    sent = sent
      .then(() => flushed)
      .then(() => awaitTurn(share, 0, () => messages.forEach((message) => stream.send(message))))
      .catch((error: unknown) => (share?.isOver ? undefined : stream.fail(publicError(error))));
  }

  const position = () => ({
    readTime: timeText(documents.version),
    resumeToken: Buffer.from(`${documents.origin}:${documents.version}`).toString('base64'),
  });
  /** Naming no target, it tells the client that everything before it belongs together. */
  const snapshot = () => ({ targetChange: { targetChangeType: 'NO_CHANGE', targetIds: [], ...position() } });

  function add(id: number, request: Message): void {
    if (targets.size >= MOST_TARGETS && caller !== 'admin') throw invalid(`A stream may have ${MOST_TARGETS} targets.`);
    const source = openSource(engine, caller, request);
    const withdraw = () => {
      remove(id);
      changes.push(refusal(id, denied()));
    };
    const stopGuard = engine.access.watch(source.allowed, withdraw, follower);
    if (!stopGuard) throw denied();
    const stopWatching = source.watch((path, document, isResult) => {
      const ids = isResult ? { targetIds: [id] } : { removedTargetIds: [id] };
      changes.push(
        document
          ? { documentChange: { document: documentMessage(document, names, source.select), ...ids } }
          : { documentDelete: { document: names.full(path), readTime: timeText(documents.version), ...ids } },
      );
    }, follower);
    const bytes = TARGET.alone + TARGET.letter * JSON.stringify(request).length;
    held += bytes;
    targets.set(id, () => {
      held -= bytes;
      stopGuard();
      stopWatching();
    });
    deliver(firstMessages(id, source, request));
  }

  function remove(id: number): void {
    targets.get(id)?.();
    targets.delete(id);
  }

  function end(): void {
    stopCommits();
    for (const id of targets.keys()) remove(id);
  }

  /**
   * A returning client gets what has changed since, and the count, by which it notices what left the results. Not with
   * a limit: there an unchanged document can move up.
   */
  function firstMessages(id: number, source: Source, request: Message): readonly Message[] {
    const found = source.read();
    const since = knownVersion(request);
    const resumes = since > 0 && !source.limited;
    const resets = !resumes && (request.resumeToken || request.readTime);
    const targetIds = [id];
    const news = resumes ? found.filter(({ updated }) => updated > since) : found;
    const change = (targetChangeType: string, more = {}) => ({
      targetChange: { targetChangeType, targetIds, ...more },
    });
    return [
      change('ADD'),
      ...(resets ? [change('RESET')] : []),
      ...news.map((document) => ({
        documentChange: { document: documentMessage(document, names, source.select), targetIds },
      })),
      ...(resumes ? [{ filter: { targetId: id, count: found.length } }] : []),
      change('CURRENT', position()),
      snapshot(),
    ];
  }

  /** The version that the client has seen; 0 when it is new or comes from other data. */
  function knownVersion({ resumeToken, readTime }: Message): number {
    if (readTime) return microseconds(parseTime(readTime));
    const [origin, version] = Buffer.from(String(resumeToken ?? ''), 'base64')
      .toString()
      .split(':');
    return origin === documents.origin ? Number(version) : 0;
  }

  return {
    get held() {
      return held;
    },
    receive({ addTarget, removeTarget }) {
      if (removeTarget) {
        const id = asCount(removeTarget, 'removeTarget') ?? 0;
        remove(id);
        deliver([{ targetChange: { targetChangeType: 'REMOVE', targetIds: [id] } }]);
      }
      if (!addTarget) return;
      const request = asRecord(addTarget, 'addTarget');
      const id = asCount(request.targetId, 'targetId') ?? 0;
      remove(id);
      try {
        add(id, request);
      } catch (error) {
        deliver([refusal(id, publicError(error))]);
      }
    },
    end,
  };
}

function refusal(id: number, error: ReturnType<typeof publicError>): Message {
  const cause = { code: rpcCode(error), message: error.message };
  return { targetChange: { targetChangeType: 'REMOVE', targetIds: [id], cause } };
}

function openSource(engine: Engine, caller: Caller, { documents, query }: Message): Source {
  if (query) {
    const { parent, structuredQuery } = asRecord(query, 'query');
    const parsed = engine.query(parent, structuredQuery);
    return {
      allowed: (read) => engine.mayList(parsed, caller, read),
      read: () => engine.live.results(parsed),
      watch: (watcher, follower) => engine.live.watchQuery(parsed, watcher, follower),
      select: parsed.select,
      limited: isLimited(parsed),
    };
  }
  const [name, ...more] = asList(asRecord(documents, 'documents').documents, 'documents');
  if (more.length > 0) throw invalid('A target follows one document.');
  const path = engine.names.document(name);
  return {
    allowed: (read) => engine.mayGet(path, caller, read),
    read: () => [engine.documents.get(path)].filter((document) => document !== null),
    watch: (watcher, follower) => engine.live.watchDocument(path, watcher, follower),
    limited: false,
  };
}
