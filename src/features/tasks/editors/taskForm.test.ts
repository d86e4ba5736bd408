import { formatWageModifier } from './taskForm';

test.each([
  ['1.256', 'percent', 'USD', '1.26'],
  ['1.005', 'percent', 'USD', '1.01'],
  ['1.50', 'percent', 'JPY', '1.5'],
  ['', 'percent', 'USD', ''],
  ['1.5', 'fixed', 'USD', '1.50'],
  ['20.6', 'flatAmount', 'JPY', '21'],
] as const)('"%s" as %s in %s is stored as "%s"', (value, type, currency, stored) => {
  expect(formatWageModifier(value, type, currency)).toBe(stored);
});
