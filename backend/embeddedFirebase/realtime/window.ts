import type { DatabaseQuery, Json } from '../contracts';
import { compareKeys, compareValues } from './order';
import type { Entry } from './tree';

/** The children of one place that a query shows. */
export interface Window {
  /** ".key", ".value" or the path of a child. */
  order: string;
  limited: boolean;
  includes(entry: Entry): boolean;
  /** The part of a sorted list that the window shows. */
  cut(sorted: readonly Entry[]): readonly Entry[];
}

interface Bound extends Entry {
  inclusive: boolean;
}

export function createWindow(query: DatabaseQuery): Window {
  const { sp, sn = FIRST, sin = true, ep, en = LAST, ein = true, l: limit, vf } = query;
  const start = sp === undefined ? undefined : boundOf(query, sp, sn, sin);
  const end = ep === undefined ? undefined : boundOf(query, ep, en, ein);

  const isBeforeStart = (entry: Entry) => {
    if (!start) return false;
    const difference = compareToBound(entry, start);
    return difference < 0 || (difference === 0 && !start.inclusive);
  };
  const isBeforeEnd = (entry: Entry) => {
    if (!end) return true;
    const difference = compareToBound(entry, end);
    return difference < 0 || (difference === 0 && end.inclusive);
  };
  return {
    order: orderOf(query),
    limited: limit !== undefined,
    includes: (entry) => !isBeforeStart(entry) && isBeforeEnd(entry),
    cut(sorted) {
      const from = countWhile(sorted, isBeforeStart);
      const to = Math.max(from, countWhile(sorted, isBeforeEnd));
      if (limit === undefined) return sorted.slice(from, to);
      return vf === 'r' ? sorted.slice(Math.max(from, to - limit), to) : sorted.slice(from, Math.min(to, from + limit));
    },
  };
}

/** Without an order children stand by priority, which nobody sets here, and so by key. */
export const orderOf = (query: DatabaseQuery) => (query.i === undefined || query.i === '.priority' ? '.key' : query.i);

export const compareEntries = (a: Entry, b: Entry) => compareValues(a.value, b.value) || compareKeys(a.key, b.key);

/** How many entries at the beginning of a sorted list meet a condition that the later ones do not. */
export function countWhile(sorted: readonly Entry[], condition: (entry: Entry) => boolean): number {
  let [low, high] = [0, sorted.length];
  while (low < high) {
    const middle = (low + high) >>> 1;
    const entry = sorted[middle];
    if (entry && condition(entry)) low = middle + 1;
    else high = middle;
  }
  return low;
}

const FIRST = '[MIN_NAME]';
const LAST = '[MAX_NAME]';

const boundOf = (query: DatabaseQuery, value: Json, key: string, inclusive: boolean): Bound =>
  query.i === '.key' ? { value: null, key: String(value), inclusive } : { value, key, inclusive };

function compareToBound(entry: Entry, bound: Bound): number {
  const difference = compareValues(entry.value, bound.value);
  if (difference !== 0) return difference;
  if (bound.key === FIRST) return 1;
  return bound.key === LAST ? -1 : compareKeys(entry.key, bound.key);
}
