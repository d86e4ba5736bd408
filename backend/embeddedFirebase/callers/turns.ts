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
/** Milliseconds that newcomers can keep the others waiting. */
const LONGEST_REST = 20;
/** A request of this many bytes may take long. */
const LARGE = 64 * 1024;

const waiting = new Map<string, (() => void)[]>();
const used = new Map<string, number>();
let windowEnd = 0;

/** Runs the work now or later, in the order in which the caller asked. It must not throw. */
export function inTurn(caller: string, bytes: number, work: () => void): void {
  const start = performance.now();
  if (start > windowEnd) {
    // Whose request took longer than the window has not rested yet.
    for (const [name, time] of used) {
      if (time > WINDOW) used.set(name, time - WINDOW);
      else used.delete(name);
    }
    windowEnd = start + WINDOW;
  }
  const line = waiting.get(caller);
  if (line) line.push(work);
  else if (bytes < LARGE && (used.get(caller) ?? 0) < AT_ONCE) {
    work();
    used.set(caller, (used.get(caller) ?? 0) + performance.now() - start);
  } else {
    if (waiting.size === 0 && !isResting) rest(0);
    waiting.set(caller, [work]);
  }
}

let isResting = false;

let newcomers = 0;

/** To be told of every new connection. */
export const noteNewcomer = () => void newcomers++;

/**
 * The pause begins after the commit that the work has caused. A turn of the event loop takes in a single new connection, so the
 * pause goes on while they come: else whoever comes anew would wait for as many slices as others have come before.
 */
function rest(milliseconds: number): void {
  isResting = true;
  const end = performance.now() + LONGEST_REST;
  const pass = (before: number) => {
    if (newcomers > before && performance.now() < end) setImmediate(pass, newcomers);
    else if (milliseconds > 0) setTimeout(serveNext, milliseconds);
    else serveNext();
  };
  setImmediate(() => setImmediate(pass, newcomers));
}

function serveNext(): void {
  const [next] = waiting;
  isResting = next !== undefined;
  if (!next) return;
  const [caller, line] = next;
  const start = performance.now();
  while (line.length > 0 && performance.now() - start < SLICE) line.shift()?.();
  waiting.delete(caller);
  if (line.length > 0) waiting.set(caller, line);
  const time = performance.now() - start;
  // Requests of many steps get on by a few of them between two long pieces of work.
  rest(time > LONG ? time : Math.floor(time / 10));
}
