import { FOLD_DISTANCE, foldHeaders, settleHeaders } from './scrollFold';

const scrollThrough = (offsets: number[]) =>
  offsets.reduce(({ shown, previous }, offset) => ({ shown: foldHeaders(shown, offset, previous), previous: offset }), {
    shown: 1,
    previous: 0,
  }).shown;

test.each([
  ['down by half', [FOLD_DISTANCE / 2], 0.5],
  ['far down', [100, 900], 0],
  ['up a little from far down', [900, 900 - FOLD_DISTANCE / 4], 0.25],
  ['pulled beyond the top', [-80, 0], 1],
  ['back at the top after a jump', [900, 0], 1],
])('headers after scrolling %s', (_name, offsets, shown) => {
  expect(scrollThrough(offsets)).toBeCloseTo(shown);
});

test('half-folded headers rest open near the top and at the nearer end elsewhere', () => {
  expect(settleHeaders(0.2, FOLD_DISTANCE - 1)).toBe(1);
  expect(settleHeaders(0.2, 900)).toBe(0);
  expect(settleHeaders(0.7, 900)).toBe(1);
});
