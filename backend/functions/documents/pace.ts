import { AsyncLocalStorage } from 'node:async_hooks';
import { setImmediate } from 'node:timers/promises';
import { HttpsError } from 'firebase-functions/https';
import { giveWay } from '@/domain/utils/giveWay';

/**
 * One process makes the documents of everybody, piece by piece, and answers its clients in between. All pieces stand in one
 * line, those of documents that have yet to begin and those of begun ones. First comes whose network address has used least
 * lately, then who has themselves, then who has waited longest.
 */

/** Who waits for a document; an object of its own for each. */
export interface Asker {
  uid: string;
  /** The network address that the call has come from. */
  address: string;
  /** Whether they have proven an e-mail address. Other accounts cost nothing, so their time counts double. */
  isProven: boolean;
  hasLeft(): boolean;
}

interface Turn {
  asker: Asker;
  take(): void;
  drop(error: Error): void;
}

/** A document takes many megabytes while it is made. */
const PLACES = 4;
/** Milliseconds that an address may use more than another before it gives a place up to that: twice as many each time. */
const LEAD = 1000;
/** In milliseconds. */
const SLICE = 4;
/** Milliseconds after which only half of the time that somebody has used still counts. */
const MEMORY = 10_000;

const line = new Set<Turn>();
const making = new Set<Asker>();
const leads = new WeakMap<Asker, number>();
const leadOf = (asker: Asker) => leads.get(asker) ?? LEAD;
const current = new AsyncLocalStorage<Asker>();
/** Milliseconds, by account and by network address. */
const used = new Map<string, number>();
let halvedAt = 0;
let sliceBegan = 0;
let isServing = false;

/**
 * Makes a document, unless its asker has hung up by then. The mail that carries it comes later: a slow mail server must not
 * hold a place.
 */
export async function makeInTurn<Result>(asker: Asker, make: () => Promise<Result>): Promise<Result> {
  for (;;) {
    await turnOf(asker);
    making.add(asker);
    try {
      return await current.run(asker, make);
    } catch (error) {
      if (error !== GAVE_WAY) throw error;
      leads.set(asker, 2 * leadOf(asker));
    } finally {
      making.delete(asker);
      void serve();
    }
  }
}

/** Ends a document that is made anew once there is a place for it. */
const GAVE_WAY = new Error('Somebody else had this place.');

/** For the long loops of a document to await on every round. */
export async function pace(): Promise<void> {
  const asker = current.getStore();
  if (asker && performance.now() - sliceBegan > SLICE) await turnOf(asker);
}

const turnOf = (asker: Asker) =>
  new Promise<void>((take, drop) => {
    line.add({ asker, take, drop });
    void serve();
  });

async function serve(): Promise<void> {
  if (isServing) return;
  isServing = true;
  for (let turn = takeNext(); turn; turn = takeNext()) {
    sliceBegan = performance.now();
    turn.take();
    // By then this piece is done.
    await setImmediate();
    count(turn.asker, performance.now() - sliceBegan);
    await giveWay();
  }
  isServing = false;
}

function takeNext(): Turn | undefined {
  let next: Turn | undefined;
  let newcomer: Turn | undefined;
  for (const turn of line) {
    const { asker } = turn;
    if (asker.hasLeft()) end(turn, new HttpsError('cancelled', 'cancelled'));
    else if (hasPlace(asker)) next = firstOf(next, turn);
    else if (![...making].some(({ uid, address }) => uid === asker.uid || address === asker.address))
      newcomer = firstOf(newcomer, turn);
  }
  if (newcomer && makeRoom(newcomer.asker)) next = newcomer;
  if (next) line.delete(next);
  return next;
}

function end(turn: Turn, error: Error): void {
  line.delete(turn);
  making.delete(turn.asker);
  turn.drop(error);
}

/**
 * Where all places are taken, whoever has used most begins anew later: long documents from a few addresses would else hold up
 * everybody's for as long as they take.
 */
function makeRoom({ address }: Asker): boolean {
  const givesWay = ({ asker }: Turn) => making.has(asker) && usedBy(asker.address) - usedBy(address) >= leadOf(asker);
  const most = [...line].filter(givesWay).reduce<Turn | undefined>(lastOf, undefined);
  if (most) end(most, GAVE_WAY);
  return most !== undefined;
}

const firstOf = (found: Turn | undefined, turn: Turn) => (!found || isBefore(turn.asker, found.asker) ? turn : found);
const lastOf = (found: Turn | undefined, turn: Turn) => (!found || isBefore(found.asker, turn.asker) ? turn : found);

/** One for each person. Those that an address has count twice, so that no address takes them all. */
function hasPlace(asker: Asker): boolean {
  if (making.has(asker)) return true;
  const others = [...making];
  const neighbours = others.filter(({ address }) => address === asker.address);
  return others.length + neighbours.length < PLACES && !others.some(({ uid }) => uid === asker.uid);
}

function isBefore(one: Asker, other: Asker): boolean {
  const more = (name: 'address' | 'uid') => usedBy(one[name]) - usedBy(other[name]);
  return (more('address') || more('uid')) < 0;
}

const usedBy = (name: string) => used.get(name) ?? 0;

function count({ uid, address, isProven }: Asker, time: number): void {
  const halvings = Math.floor((performance.now() - halvedAt) / MEMORY);
  if (halvings > 0) {
    halvedAt += halvings * MEMORY;
    for (const [name, before] of used) {
      const rest = before / 2 ** halvings;
      if (rest > 1) used.set(name, rest);
      else used.delete(name);
    }
  }
  for (const name of [uid, address]) used.set(name, (used.get(name) ?? 0) + time * (isProven ? 1 : 2));
}
