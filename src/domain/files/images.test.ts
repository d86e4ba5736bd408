/*
 * Checks the scaling against sizes worked by hand: 200 x 100 within 100 x 100 is halved, while 50
 * x 50 stays as it is.
 */
import { getDimensionsWithBounds } from './images';

test.each([
  [[200, 100, 100, 100], 100, 50],
  [[100, 400, 100, 100], 25, 100],
  [[50, 50, 100, 100], 50, 50],
  [[200, 100, 100, 100, 50], 50, 25],
  [[200, 100, 100, 100, undefined, 10], 20, 10],
] as const)('%j gives %i x %i', (sizes, width, height) => {
  const [w, h, maxWidth, maxHeight, boundingWidth, boundingHeight] = sizes;
  expect(getDimensionsWithBounds(w, h, maxWidth, maxHeight, boundingWidth, boundingHeight)).toEqual({ width, height });
});
