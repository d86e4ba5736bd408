import { fittingAvatars } from './avatarFit';

test.each([
  [6, 30, 200, 6],
  [7, 30, 200, 6],
  [5, 40, 180, 4],
  [3, 30, 20, 0],
])('of %i avatars of %i, a row of %i shows %i', (count, size, width, shown) => {
  expect(fittingAvatars(count, size, width)).toBe(shown);
});
