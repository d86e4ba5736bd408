// A developer who views the app as somebody else is still signed in as themselves, often with the right to write. So the
// server cannot tell, and everything that writes asks here first.

/** Longer than a failure takes to reach the screen. */
const A_MOMENT = 1000;

let isLocked = () => false;
let refusedAt = -Infinity;

export function lockWritesWhile(condition: () => boolean): void {
  isLocked = condition;
}

export function mayWrite(): boolean {
  if (!isLocked()) return true;
  refusedAt = Date.now();
  return false;
}

/** Fails with "read-only". */
export function requireWritable(): void {
  if (!mayWrite()) throw new Error('read-only');
}

/** Most saves tell their screen only that they failed, not why. */
export const wasJustRefused = (): boolean => isLocked() && Date.now() - refusedAt < A_MOMENT;

/** For the developers' tools, which act in the developer's own name. Lets pass what `start` begins before its first `await`. */
export function pastWriteLock<Result>(start: () => Result): Result {
  const condition = isLocked;
  isLocked = () => false;
  try {
    return start();
  } finally {
    isLocked = condition;
  }
}
