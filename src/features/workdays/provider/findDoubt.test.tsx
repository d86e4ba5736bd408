import { HOUR_MS } from '@/domain/dates/dates';
import { findDoubt } from './findDoubt';

const at = (hours: number) => new Date(Date.UTC(2024, 2, 5, 8) + hours * HOUR_MS).toISOString();

/** From 8:00 on; hours without clock times have no end. */
test.each([
  { of: 'an ordinary day', hours: 8.5, end: 9 },
  { of: 'a long night', hours: 15.5, end: 16 },
  { of: 'a clock-in by mistake', hours: 0, end: 1 / 60, entry: /no hours/ },
  { of: 'the same without clock times', hours: 0, entry: /no hours/ },
  { of: 'a break over the whole shift', hours: 0, end: 4, clockOut: /no hours/, entry: /no hours/ },
  { of: 'a clock found the next morning', hours: 22.5, end: 23, clockOut: /has 23 hours/ },
  { of: 'the same without clock times', hours: 23, clockOut: /has 23 hours/ },
  { of: 'a clock found two days later', hours: 46, end: 46, clockOut: /until Thursday/, entry: /until Thursday/ },
  { of: 'the same without clock times', hours: 46, clockOut: /has 46 hours/, entry: /has 46 hours/ },
])('the hours of $of: $hours', ({ hours, end, clockOut, entry }) => {
  const record = { duration: hours * HOUR_MS, ...(end && { startTime: at(0), endTime: at(end) }) };
  for (const [doubt, text] of [
    [findDoubt(record, true), clockOut],
    [findDoubt(record), entry],
  ] as const)
    expect(doubt).toEqual(text && expect.stringMatching(text));
});
