import { moveOnRelease, moveStart } from './paneMotion';

const width = 300;

test.each([
  ['a slow drag past a third opens', 0, -101, 'open'],
  ['a shorter one springs back', -500, -100, null],
  ['a slow drag to the right closes', 0, 101, 'close'],
  ['a flick opens, however short', -501, -4, 'open'],
  ['a flick back wins over the way dragged', 501, -250, 'close'],
])('%s', (_name, velocity, dragX, move) => {
  expect(moveOnRelease(velocity, dragX, width)).toBe(move);
});

test.each([
  ['opens from rest', 'open', 0, 0, 0],
  ['opens from under the finger', 'open', 0, -150, 0.5],
  ['ignores a drag beyond the edge', 'open', 0, 80, 0],
  ['closes from under the finger', 'close', 1, 75, 0.75],
  ['does not open while it moves', 'open', 0.4, 0, null],
  ['does not close while it moves', 'close', 0.4, 0, null],
  ['does not close when it is closed', 'close', 0, 200, null],
] as const)('the pane %s', (_name, move, openAnimation, dragX, start) => {
  expect(moveStart(move, { openAnimation, dragX, width })).toBe(start);
});
