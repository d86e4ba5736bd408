import { calcOverlap } from './keyboardLift';

test.each([
  ['as far as the keyboard reaches, with a gap', {}, 216],
  ['no higher than its top line', { minY: 100 }, 200],
  ['not at all when the keyboard does not reach it', { viewHeight: 100, scrollOffset: 0 }, 0],
  ['not down when it stands above its top line', { minY: 350 }, 0],
])('a view moves up %s', (_name, change, expected) => {
  const view = { windowHeight: 800, viewTop: 300, viewHeight: 400, keyboardHeight: 300, scrollOffset: -16, minY: 0 };
  expect(calcOverlap({ ...view, ...change })).toBe(expected);
});
