import { act, createElement, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import { create } from 'react-test-renderer';
import { vi } from 'vitest';
import { DEFAULT_OVERTIME_SETTINGS } from '@/domain/company/defaults';
import { addDays, HOUR_MS } from '@/domain/dates/dates';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { enterOwnCompany, soon } from '@/features/testCompany';
import { addWorkDay } from '@/features/workdays';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { selectShownTotals, workDaysDaily } from '@/store/selectors';
import { daysOffArrived } from '@/store/selectors/seenBy';
import { startTestServer } from '../../../../backend/functions/shared/testServer';
import { useDayLoad } from './useDayLoad';
import { WeekStartLoader } from './WeekStartLoader';

vi.mock('@/components/feedback/toast', () => ({ useToast: () => ({ show: () => {} }) }));
vi.mock('@/components/hooks/keyboardEvents', () => ({}));

const server = await startTestServer();
afterAll(server.stop);
setServer(server);
vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

const MONDAY = '2024-03-04';
const Page = ({ date, isInactive = false }: { date: string; isInactive?: boolean }) =>
  void useDayLoad(date, undefined, isInactive);

const signedIn = createStore();
const { pin } = await enterOwnCompany(signedIn);

function setUp() {
  const { company, ...state } = signedIn.getState();
  const overtimeSettings = { ...DEFAULT_OVERTIME_SETTINGS, enabled: true, cutOffHours: 20 };
  const store = createStore({ ...state, company: { ...company, data: { ...company.data, overtimeSettings } } });
  const provide = (children: ReactNode) => {
    const provided = { store, children };
    return createElement(Provider, provided);
  };
  return {
    store,
    provide,
    open: (children: ReactNode) => act(async () => create(provide(children))),
    /** Through another store, so that only a listener or a read brings it here. */
    work: (day: string) =>
      signedIn.dispatch(addWorkDay(buildDefaultWorkDay(pin, pin, day, pin, { duration: 8 * HOUR_MS }))),
    rowsOf: (currentDate: string) => workDaysDaily(store.getState(), { currentDate }).length,
  };
}

test('a day is followed only while a page has it in view', async () => {
  const { provide, open, work, rowsOf } = setUp();
  const [left, shared, aside] = ['2024-02-05', '2024-02-06', '2024-02-07'];
  await work(aside);
  const pager = await open(createElement(Page, { date: left }));
  await act(async () => pager.update(provide(createElement(Page, { date: shared }))));
  const above = await open(createElement(Page, { date: shared }));
  await act(async () => above.unmount());
  const side = await open(createElement(Page, { date: aside, isInactive: true }));
  await soon(() => expect(rowsOf(aside)).toBe(1));

  for (const day of [left, aside, shared]) await work(day);
  await soon(() => expect([left, aside, shared].map(rowsOf)).toEqual([0, 1, 1]));
  await act(async () => [pager, side].forEach((page) => page.unmount()));
});

test("a day's overtime counts the days before it that nobody has opened, and follows them", async () => {
  const { store, open, work } = setUp();
  const date = addDays(MONDAY, 2);
  const totals = () => selectShownTotals(store.getState(), { dateRange: { start: date, end: date } });
  for (const action of daysOffArrived({ start: date, end: date })) store.dispatch(action);
  for (const day of [MONDAY, addDays(MONDAY, 1), date]) await work(day);
  const page = await open([createElement(Page, { key: 1, date }), createElement(WeekStartLoader, { key: 2, date })]);
  await soon(() => expect(totals()).toMatchObject({ loading: false, totals: { overtimeDuration: 4 * HOUR_MS } }));

  await work(addDays(MONDAY, -1));
  await soon(() => expect(totals().totals.overtimeDuration).toBe(8 * HOUR_MS));
  await act(async () => page.unmount());
});
