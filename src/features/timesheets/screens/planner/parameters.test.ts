/*
 * Checks that values from an address are either taken over unchanged or dropped as undefined.
 */
import { readDay, readFilter, readId } from './parameters';

// 2023-02-29 and 2024-13-01 fit the pattern; only the comparison with `addDays(text, 0)` rejects
// them.
test.each([
  ['2024-02-29', '2024-02-29'],
  ['2023-02-29', undefined],
  ['2024-13-01', undefined],
  ['tomorrow', undefined],
])('the day %s of an address reads as %s', (text, day) => {
  expect(readDay(text)).toBe(day);
});

test('an address cannot ask for a list that is switched off, nor leave the path of its record', () => {
  expect(readFilter('schedule', { timesheets: true, scheduling: false })).toBeUndefined();
  expect(readFilter('timesheet', { timesheets: true, scheduling: true })).toBe('timesheet');
  expect(['w-1', 'w-1/notes', '..'].map(readId)).toEqual(['w-1', undefined, undefined]);
});
