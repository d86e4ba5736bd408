import { useRef } from 'react';
import type { Company } from '@/domain/records/company';
import { changedFields } from '@/domain/utils/mergeChanges';

type Key = keyof Company;

/** Keys that make sense only together: mixed with another admin's, they would give what nobody chose. */
const GROUPS: Key[][] = [
  ['payPeriod', 'cutOffs', 'payPeriodDescription'],
  ['locale', 'currencyCode'],
  ['timeFormatOption', 'showBreakTimes'],
];

/**
 * Picks what a form's save has to write. A key that an earlier try sent goes along again even when it is back at its
 * old value: a save that seemed to fail may have arrived.
 */
export function useChanges() {
  const sent = useRef(new Set<string>());
  return (opened: Partial<Company>, edited: Partial<Company>): Partial<Company> => {
    const keys = sent.current;
    for (const key in changedFields(opened, edited)) keys.add(key);
    for (const group of GROUPS) {
      if (group.some((key) => keys.has(key))) group.forEach((key) => keys.add(key));
    }
    return Object.fromEntries(Object.entries(edited).filter(([key, value]) => keys.has(key) && value !== undefined));
  };
}
