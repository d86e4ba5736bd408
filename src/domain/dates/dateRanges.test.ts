/*
 * Pins the range helpers to fixed days, so no result depends on today's date.
 */
import {
  countDateOccurrences,
  extrapolateDateRange,
  extrapolateStartOfWeek,
  inSameWeek,
  makePeriodMarkedDays,
} from './dateRanges';

test('a range widens to whole weeks', () => {
  const range = { start: '2024-03-13', end: '2024-03-20' };
  expect(extrapolateDateRange(range)).toEqual({ start: '2024-03-10', end: '2024-03-23' });
  // 13 March 2024 is a Wednesday, so the lead-in runs from Sunday the 10th to the day before the
  // range.
  expect(extrapolateStartOfWeek(range)).toEqual({ start: '2024-03-10', end: '2024-03-12' });
  expect(extrapolateStartOfWeek({ start: '2024-03-10', end: '2024-03-20' })).toEqual({
    start: '2024-03-10',
    end: '2024-03-10',
  });
});

// The 13th's week begins on Sunday the 10th: the 4th and 16th lie six days from it, the 3rd and
// 17th seven.
test('days within six days of the Sunday count as the same week', () => {
  const days = ['2024-03-03', '2024-03-04', '2024-03-16', '2024-03-17'];
  expect(days.map((day) => inSameWeek('2024-03-13', day))).toEqual([false, true, true, false]);
});

test('yearly dates are counted without the first day and without dates that a year lacks', () => {
  expect(countDateOccurrences('2023-03-01', '2025-06-30', 3, 1)).toBe(2);
  expect(countDateOccurrences('2023-03-01', '2025-06-30', 3, 15)).toBe(3);
  // Only 2024 has a 29 February; in 2023 and 2025 the day reads as empty text, which sorts before
  // the range.
  expect(countDateOccurrences('2023-01-01', '2025-12-31', 2, 29)).toBe(1);
  expect(() => countDateOccurrences('2023-02-31', '2025-12-31', 2, 1)).toThrow('Invalid input');
});

test('the ends of a marked range stand out', () => {
  const colors = { highlight: 'orange', bg: 'grey', white: 'white' };
  const end = { color: 'orange', textColor: 'white' };
  // The ends are read in the given format, but the keys are always YYYY-MM-DD.
  expect(makePeriodMarkedDays({ start: '28/02/2023', end: '02/03/2023' }, 'DD/MM/YYYY', colors)).toEqual({
    '2023-02-28': { startingDay: true, endingDay: false, ...end },
    '2023-03-01': { startingDay: false, endingDay: false, color: 'grey' },
    '2023-03-02': { startingDay: false, endingDay: true, ...end },
  });
});
