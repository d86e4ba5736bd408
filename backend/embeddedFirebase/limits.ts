/** Allows so many uses of a key within a window that opens with the first. */
export interface Limit {
  /** Counts one use, or several; false, and nothing is counted, when they would be too many. */
  use(key: string, amount?: number): boolean;
  clear(key: string): void;
}

const CLEAN_UP_ABOVE = 10_000;

export function createLimit(most: number, minutes: number, now: () => number = Date.now): Limit {
  const windows = new Map<string, { uses: number; end: number }>();
  return {
    use(key, amount = 1) {
      if (windows.size > CLEAN_UP_ABOVE) {
        for (const [old, { end }] of windows) if (end <= now()) windows.delete(old);
      }
      const open = windows.get(key);
      const window = open && open.end > now() ? open : { uses: 0, end: now() + minutes * 60_000 };
      windows.set(key, window);
      if (window.uses + amount > most) return false;
      window.uses += amount;
      return true;
    },
    clear: (key) => void windows.delete(key),
  };
}
