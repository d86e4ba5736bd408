export const TIME_LIMIT = 15_000;
/** However much else arrives meanwhile. */
const LONGEST = 60_000;

let lastArrival = 0;
let waiting: (() => void)[] = [];

/** To be told when something has come from the server, whoever had asked for it. */
export function noteArrival(): void {
  lastArrival = Date.now();
  const told = waiting;
  waiting = [];
  for (const tell of told) tell();
}

/**
 * Resolves when something comes from the server again. Whoever reads anew after a "timeout" waits for it: the SDK sends all that it was
 * asked once the line is back, and each try would add to that.
 */
export const nextArrival = () => new Promise<void>((resolve) => void waiting.push(resolve));

/**
 * Fails with "timeout" when there is no answer in time. Whatever comes later is dropped. Unless `ms` is given, the time runs
 * only while nothing arrives at all: on a slow line an answer waits behind those that were asked for before it.
 */
export function withTimeLimit<Result>(promise: Promise<Result>, ms?: number): Promise<Result> {
  const end = Date.now() + (ms ?? LONGEST);
  return new Promise((resolve, reject) => {
    const check = () => {
      const left = Math.min(end, lastArrival + TIME_LIMIT) - Date.now();
      if (ms === undefined && left > 0) timer = setTimeout(check, left);
      else reject(new Error('timeout'));
    };
    let timer = setTimeout(check, ms ?? TIME_LIMIT);
    promise.then(resolve, reject).finally(() => clearTimeout(timer));
    promise.then(noteArrival, () => {});
  });
}

export const isTimeout = (error: unknown): boolean => error instanceof Error && error.message === 'timeout';
