/**
 * One process answers everybody. Small requests of callers who ask little run at once. The others take turns, with room
 * in between for the former.
 */

/** Milliseconds that a caller may work in one go. */
const SLICE = 20;
/** So often, what callers have used is forgotten. */
const WINDOW = 100;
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
  else if (bytes < LARGE && (used.get(caller) ?? 0) < SLICE) {
    work();
    used.set(caller, (used.get(caller) ?? 0) + performance.now() - start);
  } else {
    if (waiting.size === 0 && !isResting) rest(0);
    waiting.set(caller, [work]);
  }
}

let isResting = false;

/** The pause begins after the commit that the work has caused. */
function rest(milliseconds: number): void {
  isResting = true;
  setImmediate(() => setTimeout(serveNext, milliseconds));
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
  rest(time > 2 * SLICE ? time : 0);
}
