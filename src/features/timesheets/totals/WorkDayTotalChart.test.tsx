import { Provider } from 'react-redux';
import { renderInScreen } from '@/components/renderInScreen';
import { OvertimeTypes } from '@/domain/constants';
import { HOUR_MS } from '@/domain/dates/dates';
import type { AppAction } from '@/store/actions';
import { createStore } from '@/store/createStore';
import { selectWorkDayTotalsHash } from '@/store/selectors';
import { daysOffArrived, seenBy } from '@/store/selectors/seenBy';
import type { TotalsScope } from './useTotals';
import { WorkDayTotalChartContainer } from './WorkDayTotalChartContainer';

const [SUNDAY, MONDAY] = ['2024-03-03', '2024-03-04'];
const range = { dateRange: { start: '2024-03-01', end: '2024-03-15' } };
const monday = { dateRange: { start: MONDAY, end: MONDAY } };
const hash = selectWorkDayTotalsHash(seenBy('olga'), range);
const weekly = {
  overtimeSettings: { enabled: true, type: OvertimeTypes.WEEKLY, cutOffHours: 40, percentIncrease: 1.5 },
};

const totals = { duration: HOUR_MS, cost: 20 };
const computed: AppAction = { type: 'WORKDAY_TOTALS_SUCCESS', hash, totals };
const refused: AppAction = { type: 'WORKDAY_TOTALS_FAILURE', hash, error: 'internal' };
const loaded = (date: string): AppAction => ({ type: 'WORK_DAYS_REQUEST_SUCCESS', date, cache: null });
const lost = (date: string): AppAction => ({ type: 'WORK_DAYS_REQUEST_FAILURE', date, error: 'timeout' });
const ownLost: AppAction = {
  type: 'WORK_DAYS_EMPLOYEE_REQUEST_FAILURE',
  userId: 'ann',
  formattedDateRange: '2024-03-01-2024-03-15',
  error: 'timeout',
};
const ownLoaded = (userId: string): AppAction => ({
  type: 'WORK_DAYS_EMPLOYEE_REQUEST_SUCCESS',
  userId,
  ...range,
  formattedDateRange: '2024-03-01-2024-03-15',
  extrapolatedDateRange: range.dateRange,
  cache: new Map(),
});

function show(scope: TotalsScope, actions: AppAction[], state = seenBy('olga', weekly)) {
  const store = createStore(state);
  for (const action of actions) store.dispatch(action);
  return renderInScreen(
    <Provider store={store}>
      <WorkDayTotalChartContainer {...scope} hidePayPeriodTitle />
    </Provider>,
  ).container.textContent;
}

const FAILED = /^Failed to load\. Please refresh\.$/;
const offline: AppAction = { type: 'NETWORK_STATUS_CHANGE', connected: false };
const WAITING = /^BreakdownRegularOvertime/;

test.each<[string, TotalsScope, AppAction[], RegExp]>([
  ['a range before the answer', range, [], WAITING],
  ['a range that failed', range, [computed, refused], FAILED],
  ['a range without a connection', range, [offline, refused], /^No Internet Connection$/],
  ['a range on the second try', range, [refused, computed], /^Total: 1h\$20\.00Breakdown/],
  ['unreadable records', range, [{ ...computed, totals: { ...totals, unreadable: ['a'] } }], /could not be counted/],
  ['a day whose week is not there yet', monday, [loaded(MONDAY)], WAITING],
  ['a day whose week failed', monday, [loaded(MONDAY), lost(SUNDAY)], FAILED],
  ['a day with its week', monday, [loaded(MONDAY), loaded(SUNDAY), ...daysOffArrived(range.dateRange)], /^Total: 0m/],
  ["a person's range before the answer", { ...range, userId: 'ann' }, [], WAITING],
  ["a person's day that failed", { ...monday, userId: 'ann' }, [ownLost], FAILED],
])('%s', (_, scope, actions, text) => {
  expect(show(scope, actions)).toMatch(text);
});

test("without the right to see wages there is money on one's own hours only", () => {
  const admin = seenBy('ann', { employeeAccess: { wages: false } });
  expect(show(range, [computed], admin)).not.toContain('$');
  expect(
    show({ ...range, userId: 'zoe' }, [ownLoaded('zoe'), ...daysOffArrived(range.dateRange, 'zoe')], admin),
  ).not.toContain('$');
  expect(
    show({ ...range, userId: 'ann' }, [ownLoaded('ann'), ...daysOffArrived(range.dateRange, 'ann')], admin),
  ).toContain('$');
});
