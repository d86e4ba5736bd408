/** What was used by key, within a window that opens with the first use. */
export interface Tally {
  of(key: string): number;
  add(key: string, amount: number): void;
  clear(key: string): void;
}

const CLEAN_UP_ABOVE = 10_000;

export function createTally(minutes: number, now: () => number = Date.now): Tally {
  const length = minutes * 60_000;
  const windows = new Map<string, { used: number; end: number }>();
  // One that ends later than a new one would is from a clock that was ahead.
  const isOpen = (end: number) => end > now() && end <= now() + length;
  const open = (key: string) => {
    const window = windows.get(key);
    return window && isOpen(window.end) ? window : undefined;
  };
  return {
    of: (key) => open(key)?.used ?? 0,
    add(key, amount) {
      if (windows.size > CLEAN_UP_ABOVE) {
        for (const [old, { end }] of windows) if (!isOpen(end)) windows.delete(old);
      }
      const window = open(key) ?? { used: 0, end: now() + length };
      window.used += amount;
      windows.set(key, window);
    },
    clear: (key) => void windows.delete(key),
  };
}

/** Allows so many uses of a key within such a window. */
export interface Limit {
  /** Counts one use, or several; false, and nothing is counted, when they would be too many. */
  use(key: string, amount?: number): boolean;
  clear(key: string): void;
}

export function createLimit(most: number, minutes: number, now?: () => number): Limit {
  const tally = createTally(minutes, now);
  return {
    use(key, amount = 1) {
      const isAllowed = tally.of(key) + amount <= most;
      if (isAllowed) tally.add(key, amount);
      return isAllowed;
    },
    clear: tally.clear,
  };
}
