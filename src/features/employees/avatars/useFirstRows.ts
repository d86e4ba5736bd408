import { useDeferredValue } from 'react';

const SCREENFUL = 16;

/** A sheet opens with the rows that can be seen; the others follow in a render that can be interrupted. */
export function useFirstRows<Row>(rows: readonly Row[]): readonly Row[] {
  return rows.slice(0, useDeferredValue(rows.length, SCREENFUL));
}
