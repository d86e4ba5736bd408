import type { Caller } from '../contracts';
import { isRecord } from '../http';
import type { Database, Wish } from './database';
import { digest } from './digest';
import { createFarewells } from './farewells';
import { createListeners } from './listeners';
import { formatPath, parsePath } from './paths';
import { readQuery } from './query';
import { Refusal } from './refusal';
import { orderOf } from './window';

/** What one client asks for, and who it is. */
export interface Session {
  readonly caller: Caller;
  readonly listenerCount: number;
  /** What its listeners take of the memory, in bytes. */
  readonly held: number;
  /** Does what the client asks and returns the data of the answer, a promise when it must be on disk first. */
  answer(action: string, body: Body): unknown;
  /** Takes the rights away once the sign-in has expired or was withdrawn. */
  checkSignIn(): void;
  closeListeners(): void;
  end(): void;
}

export interface Wire {
  verify(token: string): Caller;
  became(caller: Caller): void;
  send(message: Buffer): void;
  push(action: string, body: object): void;
}

type Body = Record<string, unknown>;

export function createSession(database: Database, wire: Wire): Session {
  let caller: Caller = null;
  let token: string | undefined;
  const farewells = createFarewells(database);
  const listeners = createListeners(database, {
    caller: () => caller,
    send: wire.send,
    revoked: (path, query) => wire.push('c', { p: path.join('/'), q: query && [query] }),
  });

  function become(next: Caller, by?: string): void {
    [caller, token] = [next, by];
    wire.became(next);
    listeners.checkAll();
  }

  function signIn({ cred }: Body): object {
    const next = typeof cred === 'string' ? wire.verify(cred) : null;
    // This changes nothing for the listeners: the client comes back with a new token and keeps them.
    if (!next) throw new Refusal('invalid_token', 'The sign-in is not valid.');
    become(next, String(cred));
    return { auth: next === 'admin' ? null : next };
  }

  function get({ p, q }: Body): unknown {
    const [path, query] = [parsePath(p), readQuery(q)];
    if (!database.mayRead(path, query, caller)) throw new Refusal('permission_denied', 'Permission denied');
    if (query && !database.isIndexed(path, query)) {
      const rule = `".indexOn": "${orderOf(query)}", for path "${formatPath(path)}"`;
      throw new Refusal('invalid', `Index not defined, add ${rule}, to the rules`);
    }
    return database.read(path, query);
  }

  /**
   * With the answer, a client gives up what it has shown in place of the stored data, or tries again from these. So it must
   * have heard of them, or it would show old data once more, and be refused until it gives up.
   */
  async function afterNews(written: Promise<void>): Promise<void> {
    const told = listeners.told();
    await written.finally(() => told);
  }

  async function put({ p, d, h }: Body): Promise<void> {
    const path = parsePath(p);
    // A transaction names the value that it started from. The answer tells whether that is what stands here.
    if (typeof h === 'string') {
      if (!database.mayRead(path, undefined, caller)) throw new Refusal('permission_denied', 'Permission denied');
      if (h !== digest(database.read(path))) throw new Refusal('datastale', 'The data have changed.');
    }
    await database.write([[path, d]], caller);
  }

  function leave(wishes: Wish[]): void {
    const [by, cred] = [caller, token];
    const isWithdrawn = () =>
      cred !== undefined && by !== null && by !== 'admin' && by.exp * 1000 > Date.now() && !wire.verify(cred);
    farewells.add(wishes, by, isWithdrawn);
  }

  const actions = new Map<string, (body: Body) => unknown>([
    ['s', () => undefined], // the client's statistics
    ['auth', signIn],
    ['gauth', signIn],
    ['unauth', () => become(null)],
    ['q', ({ p, q, t, h }) => listeners.open(parsePath(p), readQuery(q), readTag(t), h)],
    ['n', ({ p, t }) => listeners.close(parsePath(p), readTag(t))],
    ['g', get],
    ['p', (body) => afterNews(put(body))],
    ['m', (body) => afterNews(database.write(readMerge(body, caller), caller))],
    ['o', ({ p, d }) => leave([[parsePath(p), d]])],
    ['om', (body) => leave(readMerge(body, caller))],
    ['oc', ({ p }) => farewells.cancel(parsePath(p))],
  ]);

  return {
    get caller() {
      return caller;
    },
    get listenerCount() {
      return listeners.count;
    },
    get held() {
      return listeners.held;
    },
    answer(action, body) {
      const act = actions.get(action);
      if (!act) throw new Refusal('invalid', `Unknown action: ${action}`);
      return act(body);
    },
    checkSignIn() {
      if (token === undefined || wire.verify(token)) return;
      // The official client reconnects with a new token at once. For any other the refused listeners end here.
      wire.push('ac', { s: 'expired_token', d: 'The sign-in has expired.' });
      become(null);
    },
    closeListeners: listeners.closeAll,
    end() {
      listeners.closeAll();
      farewells.run();
    },
  };
}

const readTag = (tag: unknown) => (typeof tag === 'number' ? tag : undefined);

/** The cloud lets one write start 1,000 triggers, and a record takes a path or a few. */
const MOST_PATHS = 2000;

/** A merge names paths relative to its own. */
function readMerge({ p, d }: Body, caller: Caller): Wish[] {
  const base = parsePath(p);
  if (!isRecord(d)) throw new Refusal('invalid', 'A merge needs an object.');
  if (caller !== 'admin' && Object.keys(d).length > MOST_PATHS)
    throw new Refusal('too_big', 'The merge has too many paths.');
  return Object.entries(d).map(([path, value]) => [[...base, ...parsePath(path)], value]);
}
