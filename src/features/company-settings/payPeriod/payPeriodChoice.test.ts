import { defaultCutOffs, toPayPeriodSettings } from './payPeriodChoice';

test.each([
  ['weekly', { weeklyCutOff: '5' }, ['5'], 'Weekly, ending Friday'],
  ['biWeekly', { biWeeklyCutOff: '2024-03-08' }, ['2024-03-08'], 'Bi-Weekly, ending Friday'],
  ['twiceMonthly', { twiceMonthlyCutOff1: '14' }, [15, 'LAST_DAY'], 'Twice Monthly: 15th and last day'],
  ['twiceMonthly', { twiceMonthlyCutOff1: '11', twiceMonthlyCutOff2: '21' }, [12, 22], 'Twice Monthly: 12th and 22nd'],
  ['monthly', { monthlyCutOff: '27' }, [27], 'Monthly, ending 28th'],
  ['monthly', {}, ['LAST_DAY'], 'Monthly, ending last day'],
  ['beforeEndOfMonth', { beforeEndOfTheMonthCutOff: '1' }, [1], '1 Day before end of the month'],
  ['beforeEndOfMonth', { beforeEndOfTheMonthCutOff: '0' }, [0], '0 Days before end of the month'],
] as const)('%s with %o is stored as %o', (payPeriod, choices, cutOffs, payPeriodDescription) => {
  const settings = toPayPeriodSettings(payPeriod, { ...defaultCutOffs(), ...choices });
  expect(settings).toEqual({ payPeriod, cutOffs, payPeriodDescription });
});

test('the first of two days must come before the second', () => {
  const choices = { ...defaultCutOffs(), twiceMonthlyCutOff1: '9', twiceMonthlyCutOff2: '9' };
  expect(toPayPeriodSettings('twiceMonthly', choices)).toBeUndefined();
});
