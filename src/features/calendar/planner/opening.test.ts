import { getOpenShare, opensOnRelease } from './opening';

test.each([
  [30, -201, true, false],
  [-30, 201, false, true],
  [60, 100, false, true],
  [-60, 100, true, false],
  [40, 0, false, false],
  [-40, 0, true, true],
])('a drag of %i let go at %i a second turns open: %s into %s', (drag, speed, wasOpen, isOpen) => {
  expect(opensOnRelease(drag, speed, wasOpen)).toBe(isOpen);
});

test.each([
  [121, 171, 0.5],
  [0, 171, 0],
  [71, 71, 0],
])('a body of %i between 71 and %i stands open by %d', (height, maxHeight, share) => {
  expect(getOpenShare(height, 71, maxHeight)).toBe(share);
});
