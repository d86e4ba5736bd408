/*
 * Sorts reversed lists, so a comparison that wrongly finds two items equal shows.
 */
import type { Json } from '../contracts';
import { compareKeys, compareValues } from './order';

test('sorts keys as the official client does: 32-bit integers by value, then texts', () => {
  // "2" precedes "02" by length; 2147483648 exceeds 32 bits and sorts as text, after
  // "10000000000".
  const sorted = ['-5', '0', '2', '02', '10', '2147483647', '10000000000', '2147483648', 'B', 'a', 'a1', 'ä'];
  expect([...sorted].reverse().sort(compareKeys)).toEqual(sorted);
});

test('sorts values by kind, then by size', () => {
  const sorted: Json[] = [null, false, true, -3, 2, 10, '', '10', '9', 'a', { a: 1 }];
  expect([...sorted].reverse().sort(compareValues)).toEqual(sorted);
});
