/*
 * Checks how toggling adds or removes a tab on a bar of four, and which place a held tab gets
 * among the others.
 */
import { orderWhileHeld, toggleTab } from './arrangeTabs';

test('a fifth tab takes the last place, a chosen one leaves', () => {
  const full = toggleTab(['planner', 'chat', 'jobs'], 'employees');
  expect(toggleTab(full, 'time-off')).toEqual(['planner', 'chat', 'jobs', 'time-off']);
  expect(toggleTab(full, 'planner')).toEqual(['chat', 'jobs', 'employees']);
});

test.each([
  ['stays until it covers half of its neighbour', 'a', 49, 'abcd'],
  ['passes it', 'a', 51, 'bacd'],
  ['goes back', 'd', 110, 'adbc'],
  ['ends at the last place', 'b', 900, 'acdb'],
  ['ends at the first place', 'c', -900, 'cabd'],
])('a held tab %s', (_, held, x, order) => {
  // With a width of 100, 110 rounds to place 1, and 900 is cut back to 3.
  expect(orderWhileHeld([...'abcd'], held, x, 100).join('')).toBe(order);
});
