import { modifyLaborRate, modifyWage, plainLaborRate } from './laborRates';

test('a percentage is taken of the base rate or of the rate reached so far', () => {
  const premium = modifyLaborRate(plainLaborRate('20'), 'premium', 'percent', 'compound', 1.1);
  const overtime = (rule: 'addition' | 'compound', drop: 'premium'[] = []) =>
    modifyLaborRate(premium, 'overtime', 'percent', rule, 1.5, drop).modifiedRate;
  expect([overtime('addition'), overtime('compound')]).toEqual(['32', '33']);
  expect([overtime('addition', ['premium']), overtime('compound', ['premium'])]).toEqual(['30', '30']);
  expect(premium.modifications).toHaveLength(1);
});

test('an overwriting step is the base of later additions', () => {
  const task = modifyLaborRate(plainLaborRate('20'), 'task', 'fixed', 'overwrite', '25');
  expect(modifyLaborRate(task, 'overtime', 'percent', 'addition', 1.5).modifiedRate).toBe('37.5');
});

test('a step without a readable value leaves the rate', () => {
  expect(modifyLaborRate(plainLaborRate('25.00'), 'holiday', 'percent', 'addition', Number.NaN).modifiedRate).toBe(
    '25',
  );
});

test('billable rates have two decimals, ties rounded up', () => {
  expect(modifyWage('20', '45.5', 'fixed')).toBe('45.5');
  expect(modifyWage('1.15', '1.5', 'percent')).toBe('1.73');
  expect(modifyWage('20', '5', 'flatAmount')).toBe('25.00');
  expect(modifyWage('20', '5', undefined)).toBe('20');
});
