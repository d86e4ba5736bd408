import type { Caller, DatabaseQuery } from '../contracts';
import type { Database } from './database';
import type { Guarded } from './guard';
import { formatPath, type Path } from './paths';
import { Refusal } from './refusal';
import type { Subscriber, View } from './views';

/** The open listeners of one client. */
export interface Listeners {
  readonly count: number;
  /** What they take of the memory, in bytes. */
  readonly held: number;
  /** Sends the data, unless the client says by its fingerprint that it still has them. Returns the answer. */
  open(path: Path, query: DatabaseQuery | undefined, tag: number | undefined, known: unknown): object;
  close(path: Path, tag: number | undefined): void;
  closeAll(): void;
  /** Asks the rules again after the client has become somebody else. */
  checkAll(): void;
  /** Resolves when the client was sent all that has happened so far. */
  told(): Promise<unknown> | undefined;
}

export interface Client {
  caller(): Caller;
  send(message: Buffer): void;
  /** To be told that a listener has lost its right. */
  revoked(path: Path, query: DatabaseQuery | undefined): void;
}

type Listener = Guarded & Subscriber;

const MOST_LISTENERS = 2000;
/** What each takes beside the texts of its path and query, which are kept twice. */
const LISTENER = 2048;
const sizeOf = (name: string, view: View) => LISTENER + 2 * (name.length + view.name.length);

export function createListeners(database: Database, client: Client): Listeners {
  const { guard, views } = database;
  const open = new Map<string, { listener: Listener; view: View }>();
  let held = 0;
  /** Those who ask before it begins share it: thousands may ask while thousands of listeners are behind. */
  let round: Promise<unknown> = Promise.resolve();
  let isAwaited = false;
  const nameOf = (path: Path, tag: number | undefined) => `${formatPath(path)} ${tag ?? ''}`;

  function close(path: Path, tag: number | undefined): void {
    const name = nameOf(path, tag);
    const found = open.get(name);
    if (!found) return;
    open.delete(name);
    held -= sizeOf(name, found.view);
    guard.release(found.listener);
    views.unsubscribe(found.view, found.listener);
  }

  return {
    get count() {
      return open.size;
    },
    get held() {
      return held;
    },
    open(path, query, tag, known) {
      close(path, tag);
      if (open.size >= MOST_LISTENERS && client.caller() !== 'admin') {
        throw new Refusal('too_big', `A connection may have ${MOST_LISTENERS} listeners.`);
      }
      const listener: Listener = {
        path,
        query,
        tag,
        caller: client.caller,
        send: client.send,
        revoke() {
          close(path, tag);
          client.revoked(path, query);
        },
      };
      if (!guard.admit(listener)) throw new Refusal('permission_denied', 'Permission denied');
      const view = views.subscribe(path, query, listener);
      const name = nameOf(path, tag);
      open.set(name, { listener, view });
      held += sizeOf(name, view);
      // Without data there is no fingerprint, and the client still waits to hear that there are none.
      if (!known || known !== views.digest(view)) views.sendAll(view, listener);
      return query && !database.isIndexed(path, query) ? { w: ['no_index'] } : {};
    },
    close,
    closeAll() {
      for (const { listener } of open.values()) close(listener.path, listener.tag);
    },
    checkAll() {
      for (const { listener } of open.values()) if (!guard.admit(listener)) listener.revoke();
    },
    told() {
      const behind = () => [...open.values()].filter(({ view }) => view.missed !== undefined);
      if (behind().length === 0) return undefined;
      if (!isAwaited) {
        isAwaited = true;
        round = round.then(() => {
          isAwaited = false;
          return Promise.all(behind().map(({ view }) => views.told(view)));
        });
      }
      return round;
    },
  };
}
