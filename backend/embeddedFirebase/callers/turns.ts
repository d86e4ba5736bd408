import { setImmediate, setTimeout } from 'node:timers/promises';
import { giveWay } from '@/domain/utils/giveWay';

/**
 * One process answers everybody. Small requests of callers who ask little run at once. The others take turns, with room
 * in between for the former.
 */

/** Milliseconds of work that a caller gets at once within each window. */
const AT_ONCE = 20;
const WINDOW = 100;
/** Milliseconds that a turn takes. An upload has ten steps, and each may have to wait for one. */
const SLICE = 5;
/** Work that took so long is followed by as long a pause. */
const LONG = 40;
/** A request of this many bytes may take long. */
const LARGE = 64 * 1024;
/**
 * Each of many accounts may ask for little by little. Once all of them together keep the process busy, those take turns who have
 * lately had more than a little: a crew's phones stay far below it. `share` of the time that passes is forgotten.
 */
const BUSY = { from: 40, most: 1000, share: 0.4 };
const LITTLE = { most: 100, share: 0.01 };
/** Milliseconds after which a turn is forgotten. */
const MEMORY = 10_000;

const waiting = new Map<string, (() => void)[]>();
const used = new Map<string, number>();
interface Work {
  time: number;
  at: number;
}

const ofCallers = new Map<string, Work>();
let ofAll: Work = { time: 0, at: 0 };
/** When each caller had the last turn, the earliest first. */
const served = new Map<string, number>();
let windowEnd = 0;
let isServing = false;

/** Runs the work now or later, in the order in which the caller asked. It must not throw. */
export function inTurn(caller: string, bytes: number, work: () => void): void {
  const start = performance.now();
  if (start > windowEnd) {
    // Whose request took longer than the window has not rested yet.
    for (const [name, time] of used) {
      if (time > WINDOW) used.set(name, time - WINDOW);
      else used.delete(name);
    }
    for (const [name, work] of ofCallers) if (remember(work, LITTLE.share) === 0) ofCallers.delete(name);
    windowEnd = start + WINDOW;
  }
  const line = waiting.get(caller);
  if (line) line.push(work);
  else if (bytes < LARGE && (used.get(caller) ?? 0) < AT_ONCE && !isInTheWay(caller)) {
    work();
    const time = performance.now() - start;
    used.set(caller, (used.get(caller) ?? 0) + time);
    note(caller, time);
  } else {
    waiting.set(caller, [work]);
    if (!isServing) void serveLines();
  }
}

const isInTheWay = (caller: string) =>
  remember(ofAll, BUSY.share) > BUSY.from && remember(ofCallers.get(caller), LITTLE.share) > LITTLE.most;

function remember({ time, at }: Work = { time: 0, at: 0 }, share: number): number {
  return Math.max(0, time - (performance.now() - at) * share);
}

function note(caller: string, time: number): void {
  const at = performance.now();
  ofCallers.set(caller, { time: remember(ofCallers.get(caller), LITTLE.share) + time, at });
  ofAll = { time: Math.min(BUSY.most, remember(ofAll, BUSY.share) + time), at };
}

async function serveLines(): Promise<void> {
  isServing = true;
  await giveWay();
  for (let caller = nextCaller(); caller !== undefined; caller = nextCaller()) {
    const line = waiting.get(caller) ?? [];
    const start = performance.now();
    while (line.length > 0 && performance.now() - start < SLICE) line.shift()?.();
    if (line.length === 0) waiting.delete(caller);
    served.delete(caller);
    served.set(caller, start);
    // By then the commit that the work has caused is over, which may take longer than the work.
    await setImmediate();
    const time = performance.now() - start;
    note(caller, time);
    await (time > LONG ? setTimeout(time) : giveWay());
  }
  isServing = false;
}

/** Whose last turn is the longest ago: who asks for much once does not wait for all those who always do. */
function nextCaller(): string | undefined {
  for (const [caller, time] of served) {
    if (time > performance.now() - MEMORY) break;
    served.delete(caller);
  }
  for (const caller of waiting.keys()) if (!served.has(caller)) return caller;
  for (const caller of served.keys()) if (waiting.has(caller)) return caller;
  return undefined;
}

/** Items to be worked on in the turns of those to whom they belong. */
export interface Backlog<Item> {
  /** One that waits already stays where it is. */
  add(owner: string, item: Item): void;
  delete(owner: string, item: Item): void;
}

/** `work` must not throw. */
export function createBacklog<Item>(work: (item: Item) => void): Backlog<Item> {
  const backlogs = new Map<string, Set<Item>>();
  // A company has the id of its owner, who does not answer for what its members follow.
  const lineOf = (owner: string) => `in ${owner}`;

  function proceed(owner: string, items: Set<Item>): void {
    const end = performance.now() + SLICE;
    for (const item of items) {
      items.delete(item);
      work(item);
      if (performance.now() > end) break;
    }
    if (items.size > 0) inTurn(lineOf(owner), LARGE, () => proceed(owner, items));
    else backlogs.delete(owner);
  }

  return {
    add(owner, item) {
      const items = backlogs.get(owner);
      if (items) items.add(item);
      else {
        const first = new Set([item]);
        backlogs.set(owner, first);
        inTurn(lineOf(owner), LARGE, () => proceed(owner, first));
      }
    },
    delete: (owner, item) => void backlogs.get(owner)?.delete(item),
  };
}
