import type { IncomingMessage, ServerResponse } from 'node:http';
import { getHeapStatistics } from 'node:v8';
import type { Caller } from '../contracts';
import { clientAddress } from './machine';
import { noteCaller } from './quotas';
import { inTurn } from './turns';

/**
 * What one connection, request or channel takes of this process. Shares count together by account, and before a sign-in
 * by network address. The server's own code has no limits.
 */
export interface Share {
  readonly caller: Caller;
  belongsTo(caller: Caller): void;
  /** Tells how many bytes wait here now, to be worked on or to be fetched. Too many end some share of their owner. */
  hold(bytes: number): void;
  /** Runs work that must not throw when it is the caller's turn. */
  inTurn(bytes: number, work: () => void): void;
  readonly isOver: boolean;
  end(): void;
}

interface Holding {
  bytes: number;
  evict(): void;
}

interface Owner {
  bytes: number;
  holdings: Set<Holding>;
}

const MEGABYTE = 1024 * 1024;
/** What an open connection costs by itself. */
const BASE = 16 * 1024;
/** What a piece of a body costs beside its bytes: it may have a single one. */
const PIECE = 200;
/** Pieces that one look at a connection can bring. Each takes six bytes of it. */
const MOST_PIECES = (64 * 1024) / 6;
/** Beside the largest holding, which may be a single long answer on a slow line. */
const MOST_FOR_OWNER = 32 * MEGABYTE;
const MOST_FOR_ONE = 64 * MEGABYTE;
/** Beside the records, which may take most of the memory. */
const MOST_FOR_ALL = Math.min(512 * MEGABYTE, getHeapStatistics().heap_size_limit / 5);

const owners = new Map<string, Owner>();
let total = 0;

const addressOf = (request: IncomingMessage) => `at ${clientAddress(request) ?? 'this machine'}`;

/** Work for somebody who has only come so far. */
export const welcomeInTurn = (request: IncomingMessage, work: () => void) => inTurn(addressOf(request), 0, work);

/** `cutOff` must let go of what the share holds. `base` is what it takes in any case, in bytes. */
export function openShare(request: IncomingMessage, cutOff: () => void, base = BASE): Share {
  const address = addressOf(request);
  let [caller, name, isOver]: [Caller, string, boolean] = [null, address, false];
  const holding: Holding = {
    bytes: 0,
    evict() {
      share.end();
      cutOff();
    },
  };

  const share: Share = {
    get caller() {
      return caller;
    },
    get isOver() {
      return isOver;
    },
    belongsTo(next) {
      const bytes = Math.max(0, holding.bytes - base);
      book(name, holding, 0);
      const isKnown = next !== null && next !== 'admin';
      if (isKnown) noteCaller(next, clientAddress(request));
      [caller, name] = [next, isKnown ? next.sub : address];
      share.hold(bytes);
    },
    hold(bytes) {
      if (isOver || caller === 'admin' || holding.bytes === base + bytes) return;
      const grows = base + bytes > holding.bytes;
      if (grows && holding.bytes > MOST_FOR_ONE) return holding.evict();
      const owner = book(name, holding, base + bytes);
      if (grows) makeRoom(owner);
    },
    inTurn: (bytes, work) => (caller === 'admin' ? work() : inTurn(name, bytes, work)),
    end() {
      isOver = true;
      book(name, holding, 0);
    },
  };
  share.hold(0);
  return share;
}

const ofRequests = new WeakMap<IncomingMessage, Share>();
const ofSockets = new WeakMap<object, Share>();

/** What Node may keep of a body that nobody reads yet, where it comes in pieces. */
const unreadOf = ({ headers, readableHighWaterMark }: IncomingMessage) =>
  headers['transfer-encoding'] === undefined ? 0 : PIECE * (readableHighWaterMark + MOST_PIECES);

/**
 * Gives a request its share, until the answer has left. False where an earlier one of its connection still waits for that:
 * browsers and proxies ask for one thing after another, and a thousand requests may come at once.
 */
export function admit(request: IncomingMessage, response: ServerResponse): boolean {
  const { socket } = request;
  if (socket.destroyed) return false;
  if (ofSockets.get(socket)?.isOver === false) {
    socket.destroy();
    return false;
  }
  const share = openShare(request, () => socket.destroy(), BASE + unreadOf(request));
  ofRequests.set(request, share);
  ofSockets.set(socket, share);
  response.once('close', share.end);
  return true;
}

/** Nothing for the server's own code. */
export const shareOf = (request: IncomingMessage) => ofRequests.get(request);

/** The result of work that may have to wait for its turn. It is not begun for somebody who has left by then. */
export function awaitTurn<Result>(share: Share | undefined, bytes: number, work: () => Result): Promise<Result> {
  return new Promise((resolve, reject) => {
    const run = () => {
      try {
        if (share?.isOver) throw Object.assign(new Error('The caller is gone.'), { code: 'ECONNRESET' });
        resolve(work());
      } catch (error) {
        reject(error);
      }
    };
    if (share) share.inTurn(bytes, run);
    else run();
  });
}

function book(name: string, holding: Holding, bytes: number): Owner {
  const owner = owners.get(name) ?? { bytes: 0, holdings: new Set() };
  owner.bytes += bytes - holding.bytes;
  total += bytes - holding.bytes;
  holding.bytes = bytes;
  if (bytes > 0) owner.holdings.add(holding);
  else owner.holdings.delete(holding);
  if (owner.bytes > 0) owners.set(name, owner);
  else owners.delete(name);
  return owner;
}

/** Of equal holdings the oldest goes, so that a newcomer always gets in. */
function makeRoom(owner: Owner): void {
  while (owner.bytes > MOST_FOR_OWNER) {
    const holding = largest(owner.holdings);
    if (owner.bytes - holding.bytes <= MOST_FOR_OWNER) break;
    holding.evict();
  }
  while (total > MOST_FOR_ALL) largest(largest(owners.values()).holdings).evict();
}

const largest = <Item extends { bytes: number }>(items: Iterable<Item>) =>
  [...items].reduce((found, item) => (item.bytes > found.bytes ? item : found));
