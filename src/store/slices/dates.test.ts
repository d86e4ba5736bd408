/*
 * Checks which day and range the screens show after a switch of company, a restart, a company
 * record and a change on one screen. The clock is fixed for every test, since the slice reads
 * today's date and the time itself. The expected ranges follow from that one day and from the
 * cut-offs of the sample company.
 */
import { afterEach, beforeEach, vi } from 'vitest';
import { type Company, NO_COMPANY } from '@/domain/records/company';
import { ActionTypes } from '../actionTypes';
import { dates, datesTransform, initializeState } from './dates';

// Months count from 0, so this is 20 February 2024, nine in the morning. 2024 is a leap year,
// which is why the month ends on the 29th.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 1, 20, 9) }));
afterEach(() => void vi.useRealTimers());

/**
 * Cut-offs on the 15th and on the last day split February into 1 to 15 and 16 to 29; the 20th
 * falls in the second part.
 */
const company: Company = { ...NO_COMPANY, pin: 'a', payPeriod: 'twiceMonthly', cutOffs: [15, 'LAST_DAY'] };
const month = { start: '2024-02-01', end: '2024-02-29' };
const payPeriod = { start: '2024-02-16', end: '2024-02-29' };

test.each([
  [
    'a switch to a company',
    () => dates(undefined, { type: ActionTypes.CHANGE_COMPANY, company }),
    payPeriod,
    'PAY_PERIOD',
  ],
  ['a switch to none', () => dates(undefined, { type: ActionTypes.CHANGE_COMPANY }), month, 'PAY_PERIOD'],
  ['a company without cut-offs', () => initializeState('PAY_PERIOD', 'weekly'), month, 'PAY_PERIOD'],
  ['a restart by month', () => datesTransform.load({ ...company, dateRangeMode: 'MONTHLY' }), month, 'MONTHLY'],
  [
    'a restart by pay period',
    () => datesTransform.load({ ...company, dateRangeMode: 'PAY_PERIOD' }),
    payPeriod,
    'PAY_PERIOD',
  ],
])('after %s every screen shows today', (_, start, range, mode) => {
  const state = start();
  expect(state.currentDate.toObject()).toEqual({
    DAILY: '2024-02-20',
    EMPLOYEE: '2024-02-20',
    ACTIVE_USER: '2024-02-20',
    JOB: '2024-02-20',
  });
  // A `Set` drops repeats by identity, so this holds because all keys share one range object.
  expect(new Set(state.currentDateRange.values())).toEqual(new Set([range]));
  expect(state.dateRangeMode).toBe(mode);
});

test('the first company record sets the ranges, later ones only the settings', () => {
  const first = dates(undefined, { type: ActionTypes.COMPANY_REQUEST_SUCCESS, company });
  expect(first.currentDateRange.get('JOB')).toEqual(payPeriod);
  // These settings would give another range, so keeping `first` shows that nothing was worked out
  // again.
  const changed: Company = { ...company, payPeriod: 'weekly', cutOffs: ['3'] };
  expect(dates(first, { type: ActionTypes.COMPANY_REQUEST_SUCCESS, company: changed })).toEqual({
    ...first,
    payPeriod: 'weekly',
    cutOffs: ['3'],
  });
});

test('a screen changes its own day and leaves out what is not given', () => {
  const state = initializeState();
  const action = { type: ActionTypes.CHANGE_DATE, dateKey: 'JOB', currentDate: '2024-03-01' } as const;
  const changed = dates(state, action);
  // `chosenAt` is written too, but the clock stands still and the time comes out the same.
  expect(changed).toEqual({ ...state, currentDate: state.currentDate.set('JOB', '2024-03-01') });
});
