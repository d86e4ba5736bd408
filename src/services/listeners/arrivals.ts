/** One event mostly brings several changes: so many in a row show at once. */
const AT_ONCE = 6;
/** In ms. From then on the screens take over what has arrived so often, however much it is. */
const INTERVAL = 250;
const ALLOWANCE = AT_ONCE * INTERVAL;

/** What is not shown yet, in the order of its arrival: the newest for each listener. */
const waiting = new Map<object, () => void>();
let timer: ReturnType<typeof setTimeout> | undefined;
/** When all of the allowance is back. It goes by the clock, since timers hardly run in a hidden tab. */
let restedAt = 0;
let isOwn = false;

/**
 * Shows what has arrived for a listener: a change at once after a quiet while, else with the next ones, and what the person
 * waits for always at once.
 */
export function showArrival(listener: object, show: () => void, isAwaited = false): void {
  waiting.delete(listener);
  waiting.set(listener, show);
  const wait = restedAt + INTERVAL - ALLOWANCE - performance.now();
  if (isAwaited || isOwn) showWaiting();
  else if (wait <= 0) showChanges();
  else timer ??= setTimeout(showChanges, wait);
}

/** For a listener that has ended: nothing may come after it. */
export const dropArrival = (listener: object): void => void waiting.delete(listener);

/** Begins a write. What the database tells its listeners of it before the call returns shows at once. */
export function showOwn<Result>(write: () => Result): Result {
  isOwn = true;
  try {
    return write();
  } finally {
    isOwn = false;
  }
}

function showChanges(): void {
  restedAt = Math.max(restedAt, performance.now()) + INTERVAL;
  showWaiting();
}

/** For whatever follows from an answer: it must not overtake what has arrived before. */
export function showWaiting(): void {
  clearTimeout(timer);
  timer = undefined;
  try {
    for (const [listener, show] of waiting) {
      waiting.delete(listener);
      show();
    }
  } finally {
    // One of them has failed.
    if (waiting.size > 0) timer ??= setTimeout(showChanges, INTERVAL);
  }
}
