import { AsyncLocalStorage } from 'node:async_hooks';
import { setImmediate, setTimeout } from 'node:timers/promises';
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
/** In milliseconds. */
const SLICE = 4;
/** Milliseconds after which only half of the time that somebody has used still counts. */
const MEMORY = 10_000;

const line = new Set<Turn>();
const making = new Set<Asker>();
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
  await turnOf(asker);
  making.add(asker);
  try {
    return await current.run(asker, make);
  } finally {
    making.delete(asker);
    void serve();
  }
}

/** For the long loops of a document to await on every round. */
export async function pace(): Promise<void> {
  const asker = current.getStore();
  if (asker && performance.now() - sliceBegan > SLICE) await turnOf(asker);
}

let calls = 0;

/** Runs the whole of a call that people wait for, with what comes before and after the document. */
export async function answerFirst<Result>(answer: () => Promise<Result>): Promise<Result> {
  calls++;
  try {
    return await answer();
  } finally {
    calls--;
  }
}

/** For heavy work that nobody waits for: resolves once there is no such call, or at that time. */
export async function letCallsPass(end: number): Promise<void> {
  while (calls > 0 && Date.now() < end) await setTimeout(50);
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
  for (const turn of line) {
    if (turn.asker.hasLeft()) {
      line.delete(turn);
      turn.drop(new HttpsError('cancelled', 'cancelled'));
    } else if (hasPlace(turn.asker) && (!next || isBefore(turn.asker, next.asker))) next = turn;
  }
  if (next) line.delete(next);
  return next;
}

/** One for each person. Those that an address has count twice, so that no address takes them all. */
function hasPlace(asker: Asker): boolean {
  if (making.has(asker)) return true;
  const others = [...making];
  const neighbours = others.filter(({ address }) => address === asker.address);
  return others.length + neighbours.length < PLACES && !others.some(({ uid }) => uid === asker.uid);
}

function isBefore(one: Asker, other: Asker): boolean {
  const more = (name: 'address' | 'uid') => (used.get(one[name]) ?? 0) - (used.get(other[name]) ?? 0);
  return (more('address') || more('uid')) < 0;
}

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
