import type { RootState } from '../rootReducer';
import { getDate, getDateRange, getJobId, getUserId, type SelectorProps } from './props';

// Returned wherever a selector has nothing to give, so that its readers see the same value every time. Never changed.
export const emptyArray: never[] = [];
export const emptyObj = {};

// Keys of the keyed selectors: the day or range, then whose it is.

export function dateRangeMemoization(state: RootState, props: SelectorProps): string {
  const range = getDateRange(state, props);
  return joinKey(range?.start || 'none', range?.end || 'none', getJobId(state, props), getUserId(state, props));
}

export function dateMemoization(state: RootState, props: SelectorProps): string {
  return joinKey(getDate(state, props), getJobId(state, props), getUserId(state, props));
}

function joinKey(...parts: (string | null | undefined)[]): string {
  return parts.filter(Boolean).join('-');
}
