import { isAllSelected, toggleAll, toggleKey } from '../inputs/selectionMap';
import { stepQuantity } from '../inputs/stepQuantity';

test.each([
  ['checks another row alone', false, 'b', { a: false, b: true, c: false }],
  ['takes the one choice back', false, 'a', { a: false, b: false, c: false }],
  ['adds a row', true, 'b', { a: true, b: true, c: false }],
])('a press %s', (_name, multiSelect, key, expected) => {
  expect(toggleKey({ a: true, b: false, c: false }, key, multiSelect)).toEqual(expected);
});

test('the row for all checks all unless all are checked', () => {
  expect(toggleAll({ a: true, b: false })).toEqual({ a: true, b: true });
  expect(toggleAll({ a: true, b: true })).toEqual({ a: false, b: false });
  expect(isAllSelected({})).toBe(false);
});

test.each([
  [1, -1, {}, 1],
  [0, -1, { allowNegative: true }, -1],
  [4, -1, { min: 3 }, 3],
  [3, -1, { min: 3 }, 3],
  [10, 1, { max: 10 }, 10],
  [10, 1, {}, 11],
] as const)('%i and a step of %i within %o make %i', (value, step, limits, expected) => {
  expect(stepQuantity(value, step, limits)).toBe(expected);
});
