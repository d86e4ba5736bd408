/*
 * Checks that times and days survive reading and writing, and that impossible dates come back as
 * null or empty text instead of rolling over.
 */
import { addMonths, parseTime, toDay, toLongTimeText, toTimeText } from './dates';

test('a time keeps the offset it was written with, in both text forms', () => {
  for (const [text, iso, long] of [
    ['2024-03-05T09:00:00-05:00', '2024-03-05T09:00:00-05:00', 'Tue Mar 05 2024 09:00:00 GMT-0500'],
    ['Tue Mar 05 2024 00:00:00 GMT+0530 (India)', '2024-03-05T00:00:00+05:30', 'Tue Mar 05 2024 00:00:00 GMT+0530'],
    ['2024-03-05T23:59:59.999Z', '2024-03-05T23:59:59Z', 'Tue Mar 05 2024 23:59:59 GMT+0000'],
    // The hour that clocks skip in some device zones exists in the text's own offset.
    ['2024-03-10T02:30:00-04:00', '2024-03-10T02:30:00-04:00', 'Sun Mar 10 2024 02:30:00 GMT-0400'],
  ] as const) {
    const time = parseTime(text);
    expect(time && [toTimeText(time), toLongTimeText(time)]).toEqual([iso, long]);
    // The written texts stop at whole seconds, while `ms` keeps the .999 of the third case.
    expect(time?.ms).toBe(Date.parse(text));
  }
});

test('a text without an offset is a time of the device', () => {
  expect(parseTime('2024-07-05T09:00')).toEqual(parseTime(new Date(2024, 6, 5, 9)));
  // Late evening shows a slip into UTC: west of Greenwich it would already give the 6th.
  expect(toDay('2024-07-05 23:30')).toBe('2024-07-05');
});

test('what is no date is not read as another one', () => {
  for (const text of [
    '2024-02-31',
    '2023-02-29T08:00:00-05:00',
    '2024-03-05T24:00:00Z',
    'Tue Feb 31 2024 00:00:00 GMT-0500',
    '5',
  ]) {
    expect([parseTime(text), toDay(text)]).toEqual([null, '']);
  }
  expect(toDay('31/02/2024', 'DD/MM/YYYY')).toBe('');
  // Unless the day is checked first, 31 would fit into March and give 2024-03-31.
  expect(addMonths('2024-02-31', 1)).toBe('');
});

test('months are added within the length of the target month', () => {
  // Thirteen months from January 2024 reach February 2025, so 31 is cut to 28.
  expect([addMonths('2024-01-31', 1), addMonths('2024-01-31', 13), addMonths('2024-03-31', -1)]).toEqual([
    '2024-02-29',
    '2025-02-28',
    '2024-02-29',
  ]);
});
