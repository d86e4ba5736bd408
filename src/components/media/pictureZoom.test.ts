import { boundMove, boundZoom } from './pictureZoom';

test('a picture is never smaller than its place nor larger than four times it', () => {
  expect([0.3, 2, 9].map(boundZoom)).toEqual([1, 2, 4]);
});

test.each([
  ['a picture that fits stays in the middle', 40, 300, 0],
  ['a larger one moves as far as its edge', 500, 800, 200],
  ['in both directions', -500, 800, -200],
  ['and anywhere between', 120, 800, 120],
])('%s', (_name, move, pictureSize, expected) => expect(boundMove(move, pictureSize, 400)).toBe(expected));
