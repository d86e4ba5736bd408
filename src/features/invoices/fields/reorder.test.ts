/*
 * Checks drop place and row shifts together on heights 50, 100 and 50, where 51 just passes the
 * tall row's middle and 49 does not.
 */
import { dropPlace, rowOffset } from './reorder';

const heights = [50, 100, 50];

test.each([
  ['short of the middle of a tall row', 0, 49, 0, [49, 0, 0]],
  ['past it', 0, 51, 1, [51, -50, 0]],
  ['beyond the end', 0, 900, 2, [150, -50, -50]],
  ['upward', 1, -26, 0, [100, -26, 0]],
])('a row is dragged %s', (_, from, distance, place, offsets) => {
  expect(dropPlace(heights, { from, distance })).toBe(place);
  expect(heights.map((__, index) => rowOffset(heights, { from, distance }, index))).toEqual(offsets);
});
