import { buildInifiteData, getPageStep, replaceInfiniteData } from './paging';

test.each([
  [100, 500, 0],
  [-100, -500, 0],
  [101, 0, -1],
  [-101, 0, 1],
  [-10, -501, 1],
  [200, -900, -1],
])('a drag of %i at %i a second over 300 moves by %i, and the other way from right to left', (drag, speed, step) => {
  expect(getPageStep(drag, speed, 300, false)).toBe(step);
  expect(getPageStep(drag, speed, 300, true)).toBe(0 - step);
});

test('new items keep the order of the pages, also below zero', () => {
  const data = buildInifiteData([-1, 0, 1], ['a', 'b', 'c']);
  expect(replaceInfiniteData(data, ['x', 'y', 'z'])).toEqual({ '-1': 'x', 0: 'y', 1: 'z' });
});
