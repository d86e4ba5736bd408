import type { Json } from '../contracts';
import { isBranch } from './tree';

const INTEGER = /^-?0*\d{1,10}$/;
const MAX_INTEGER = 2 ** 31 - 1;

/** Keys that are 32-bit integers come first, by value; then all others by their UTF-16 units. */
export function compareKeys(a: string, b: string): number {
  if (a === b) return 0;
  const [first, second] = [toInteger(a), toInteger(b)];
  if (first !== undefined && second !== undefined) return first - second || a.length - b.length;
  if (first !== undefined) return -1;
  if (second !== undefined) return 1;
  return a < b ? -1 : 1;
}

/** Nothing, false, true, numbers, texts, and last whatever has children. */
export function compareValues(a: Json, b: Json): number {
  if (typeof a === 'string' && typeof b === 'string') return a < b ? -1 : a > b ? 1 : 0;
  if (typeof a === 'number' && typeof b === 'number') return a - b;
  return rank(a) - rank(b);
}

function toInteger(key: string): number | undefined {
  // Most keys start with a letter: skip the pattern for them.
  if (key.charCodeAt(0) > 57 || !INTEGER.test(key)) return undefined;
  const value = Number(key);
  return value >= -MAX_INTEGER - 1 && value <= MAX_INTEGER ? value : undefined;
}

function rank(value: Json): number {
  if (value === null) return 0;
  if (typeof value === 'boolean') return value ? 2 : 1;
  if (isBranch(value)) return 5;
  return typeof value === 'number' ? 3 : 4;
}
