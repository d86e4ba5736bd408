import type { IncomingMessage } from 'node:http';
import type { WebSocket } from 'ws';
import type { AddressFor, DatabaseRules, EventSink, Json, Store, Verify } from '../contracts';
import type { Handler } from '../web';
import { openConnection, type Connection } from './connection';
import { openDatabase } from './database';
import { parsePath } from './paths';
import { createPlainReads } from './plainReads';
import { copy } from './tree';

export interface RealtimeOptions {
  store: Store;
  rules: DatabaseRules;
  events: EventSink;
  verify: Verify;
  addressFor: AddressFor;
}

export interface Realtime {
  /** Serves a client over its websocket. */
  connect(socket: WebSocket, request: IncomingMessage): void;
  /** Answers plain reads of the server's own code. */
  handle: Handler;
  read(path: string): Json;
  /** Writes several paths at once with the server's own rights; null removes. */
  write(changes: Readonly<Record<string, unknown>>): Promise<void>;
  /** The clients that are connected and how many listeners each has open. */
  clients(): { uid: string | null; listeners: number }[];
  /** Ends all connections; what clients left to be written at their end is written. */
  stop(): Promise<void>;
}

const SIGN_IN_CHECK = 1000;
const TIDYING = 1000;
/** Clients say something every 45 seconds, even while a long message reaches them slowly. */
const PULSE = 60_000;

/** The Realtime Database: one tree of JSON in memory, its rows on disk, and the clients that follow it. */
export function createRealtime({ store, rules, events, verify, addressFor }: RealtimeOptions): Realtime {
  const database = openDatabase(store, rules, events);
  const connections = new Set<Connection>();
  const timers = [
    setInterval(() => connections.forEach(({ session }) => session.checkSignIn()), SIGN_IN_CHECK),
    setInterval(() => connections.forEach((connection) => connection.checkPulse()), PULSE),
    setInterval(database.tidy, TIDYING),
  ];
  for (const timer of timers) timer.unref();
  let stopped = false;

  return {
    connect(socket, request) {
      if (stopped) return socket.terminate();
      const connection = openConnection(socket, request, {
        database,
        verify,
        addressFor,
        closed: () => connections.delete(connection),
      });
      connections.add(connection);
    },
    handle: createPlainReads(database, verify),
    read: (path) => copy(database.read(parsePath(path))),
    write: (changes) =>
      database.write(
        Object.entries(changes).map(([path, value]) => [parsePath(path), value]),
        'admin',
      ),
    clients: () =>
      [...connections].map(({ session: { caller, listenerCount } }) => ({
        uid: caller === null || caller === 'admin' ? caller : caller.sub,
        listeners: listenerCount,
      })),
    async stop() {
      stopped = true;
      for (const timer of timers) clearInterval(timer);
      for (const connection of connections) connection.close();
      database.guard.stop();
      await store.flushed();
    },
  };
}
