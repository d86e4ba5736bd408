import { snapPosition } from './minimizedWindow';

// The small window is 320 by 180 here: it has 48 to the side and 500 upwards.
const screen = { width: 400, height: 800, topInset: 32, bottomBar: 56, margin: 16 };

test.each([
  ['at the nearer side, at its height', { x: -25, y: -200 }, { x: -48, y: -200 }],
  ['back from the very middle', { x: -24, y: 0 }, { x: 0, y: 0 }],
  ['under the status bar', { x: 90, y: -700 }, { x: 0, y: -500 }],
  ['above the tab bar', { x: -300, y: 60 }, { x: -48, y: 0 }],
])('a dragged window comes to rest %s', (_, pan, rest) => {
  expect(snapPosition(pan, screen)).toEqual(rest);
});
