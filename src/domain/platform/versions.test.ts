import { compareVersions } from './versions';

test.each([
  ['20.10.0', '20.6.7', 1],
  ['20.6.7', '20.10.0', -1],
  ['20.6', '20.6.0', 0],
  ['9.0.0', '10.0.0', -1],
])('%s against %s is %i', (a, b, order) => {
  expect(compareVersions(a, b)).toBe(order);
});
