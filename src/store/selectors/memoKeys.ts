import type { RootState } from '../rootReducer';
import { getDateRange, getJobId, getUserId, type SelectorProps } from './props';

// Returned wherever a selector has nothing to give, so that its readers see the same value every time. Never changed.
export const emptyArray: never[] = [];
export const emptyObj = {};

/** The key of the selectors that read a range. */
export function dateRangeMemoization(state: RootState, props: SelectorProps): string {
  const range = getDateRange(state, props);
  const parts = [range?.start || 'none', range?.end || 'none', getJobId(state, props), getUserId(state, props)];
  return parts.filter(Boolean).join('-');
}
