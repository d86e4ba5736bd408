import { findMissingFields, formatWageModifier, openTaskForm } from './taskForm';

test.each([
  ['1.256', 'percent', 'USD', '1.26'],
  ['1.005', 'percent', 'USD', '1.01'],
  ['1.50', 'percent', 'JPY', '1.5'],
  ['1,5', 'percent', 'USD', '1.5'],
  ['1:5', 'percent', 'USD', '1.5'],
  ['', 'percent', 'USD', ''],
  ['1.5', 'fixed', 'USD', '1.50'],
  ['20.6', 'flatAmount', 'JPY', '21'],
] as const)('"%s" as %s in %s is stored as "%s"', (value, type, currency, stored) => {
  expect(formatWageModifier(value, type, currency)).toBe(stored);
});

test.each([
  ['1,5', 'percent', false],
  ['0', 'percent', false],
  ['150%', 'percent', true],
  ['-1.5', 'percent', true],
  ['', 'percent', true],
  ['20.50', 'flatAmount', false],
  ['', 'fixed', true],
] as const)('"%s" as %s still has to be filled in: %s', (value, type, isMissing) => {
  const rates = { baseWageModifierValue: value, baseWageModifierType: type, billableRate: value };
  const task = { ...rates, billableRateModifierType: type, modifiesBaseWage: true, billable: true };
  expect(findMissingFields(openTaskForm(task, []))).toMatchObject({
    baseWageModifierValue: isMissing,
    billableRate: isMissing,
  });
});
