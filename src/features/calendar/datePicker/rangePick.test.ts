import { changeRange, NO_PICK, pickDay } from './rangePick';

const march = (day: number) => `2024-03-${day}`;

test.each([
  ['start', 12, 12, 15],
  ['start', 20, 20, 20],
  ['end', 13, 11, 13],
  ['end', 10, 10, 10],
] as const)('the %s of 11 to 15 set to %i gives %i to %i', (active, day, start, end) => {
  const pick = pickDay({ start: march(11), end: march(15), active }, march(day));
  expect(pick).toEqual({ start: march(start), end: march(end), active: 'end' });
});

test.each(['start', 'end'] as const)('a first press on the %s makes a range of one day', (active) => {
  expect(pickDay({ ...NO_PICK, active }, march(12))).toMatchObject({ start: march(12), end: march(12) });
});

test.each<['start' | 'end', number, number, number]>([
  ['start', 10, 10, 10],
  ['end', 15, 12, 15],
])('a single day that is changed at its %s', (side, day, start, end) => {
  const pick = pickDay(changeRange({ start: march(12), end: march(12) }, side), march(day));
  expect(pick).toMatchObject({ start: march(start), end: march(end) });
});
