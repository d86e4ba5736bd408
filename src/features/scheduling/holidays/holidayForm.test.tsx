import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Holiday } from '@/domain/records/holiday';
import { readAmount, readMultiplier, withStatPay } from './holidayForm';
import { loadSavedValues, rememberHoliday } from './lastHoliday';

const users = {
  ann: { id: 'ann', name: 'Ann' },
  bob: { id: 'bob', name: 'Bob' },
  cy: { id: 'cy', name: 'Cy', deleted: true },
};
const hours = (employeeId: string) => ({ employeeId, hours: '8' });
const holiday: Holiday = { date: '2024-12-25', title: 'Christmas', percentIncrease: 2, statPay: [hours('ann')] };

test.each([
  ['8,5', '8.5', 8.5],
  [' 8 h', '8', 8],
  ['7:30', '7.5', 7.5],
  ['٧h٢٠', '7.3333', 7.3333],
  ['1,200.50', '1200.50', 1200.5],
  [',5', '0.5', 0.5],
  ['٨٫٥', '8.5', 8.5],
  ['1..5', '1.5', 1.5],
  ['150%', undefined, 'holiday:isnan_percent_error_message'],
  ['7 ½', undefined, 'holiday:isnan_percent_error_message'],
  ['7 1/2', undefined, 'holiday:isnan_percent_error_message'],
  ['0', '0', 'holiday:negative_percent_error_message'],
  ['-8', undefined, 'holiday:negative_percent_error_message'],
  ['h8', undefined, 'holiday:isnan_percent_error_message'],
  ['Infinity', undefined, 'holiday:isnan_percent_error_message'],
  [' ', undefined, 'holiday:empty_percent_error_message'],
])('"%s" is the amount %s and the multiplier %s', (typed, amount, multiplier) => {
  expect([readAmount(typed), readMultiplier(typed)]).toEqual([amount, multiplier]);
});

test('new pay replaces the old, in the order of names', () => {
  expect(withStatPay([hours('gone'), hours('bob')], ['bob', 'ann'], { flatAmount: '50' }, users)).toEqual([
    { employeeId: 'ann', flatAmount: '50' },
    { employeeId: 'bob', flatAmount: '50' },
    hours('gone'),
  ]);
});

test('the next holiday starts with the last multiplier and the people who remain', async () => {
  await AsyncStorage.setItem('LAST_HOLIDAY_KEY', '{}');
  expect(await loadSavedValues(users)).toEqual({});
  rememberHoliday({ ...holiday, statPay: ['ann', 'cy', 'gone'].map(hours) });
  expect(await loadSavedValues(users)).toEqual({ percentIncrease: '2', statPay: [hours('ann')] });
});
