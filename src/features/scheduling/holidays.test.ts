import { disableNetwork, doc, enableNetwork, getDoc, updateDoc } from 'firebase/firestore';
import type { Holiday } from '@/domain/records/holiday';
import { enterOwnCompany, soon } from '@/features/testCompany';
import { firestore } from '@/services/firebase/firestore';
import { getListenersManager } from '@/services/listeners/listenersManager';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { getLoads } from '@/store/selectors/followed';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { createHoliday, deleteHoliday, fetchHolidays, loadHolidays } from '.';
import { type StatPayValues, withStatPay } from './holidays/holidayForm';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

const store = createStore();
const { dispatch, getState } = store;
const shownDays = () => [...getState().holidays.data.keys()].sort();
const stored = async (date: string) =>
  (await getDoc(doc(firestore(), `CompanyHolidays/${getState().company.data.pin}/Holidays/${date}`))).data();

const hours = (employeeId: string) => ({ employeeId, hours: '8' });
const christmas: Holiday = {
  date: '2024-12-25',
  title: 'Christmas',
  percentIncrease: 1.5,
  statPay: [hours('eve')],
};
const boxingDay: Holiday = { ...christmas, date: '2024-12-26', title: 'Boxing Day' };
const firstDay = { start: '2024-12-25', end: '2024-12-25' };

beforeAll(() => enterOwnCompany(store));

test('what two people do to one holiday stands', async () => {
  const [eve, cy, bob] = [hours('eve'), hours('cy'), hours('bob')];
  await dispatch(createHoliday({ ...christmas, statPay: [eve] }));
  await dispatch(createHoliday({ ...christmas, statPay: [cy] }));
  expect(await stored(christmas.date)).toEqual({ ...christmas, statPay: [cy, eve] });

  // Another admin goes on while the editor is open.
  const opened = { ...christmas, statPay: [cy, eve] };
  const path = `CompanyHolidays/${getState().company.data.pin}/Holidays/${christmas.date}`;
  await updateDoc(doc(firestore(), path), { 'paid.eve': '2024-12-31', percentIncrease: 2, statPay: [cy, eve, bob] });
  await dispatch(createHoliday({ ...opened, title: 'Xmas', statPay: [eve] }, opened));
  const saved = { ...christmas, title: 'Xmas', percentIncrease: 2, statPay: [eve, bob], paid: { eve: '2024-12-31' } };
  expect(await stored(christmas.date)).toEqual(saved);

  await dispatch(deleteHoliday(christmas));
  await expect(dispatch(createHoliday({ ...opened, title: 'Noel' }, opened))).rejects.toThrow('record-deleted');
  expect(await stored(christmas.date)).toBeUndefined();
  await dispatch(createHoliday(christmas));
  expect(getState().holidays).toMatchObject({ createLoading: false, createSuccess: christmas, createError: null });
});

test("the last choice of somebody's holiday pay stands whole", async () => {
  const opened: Holiday = { ...christmas, date: '2025-12-24' };
  const choose = (pay: StatPayValues) =>
    dispatch(createHoliday({ ...opened, statPay: withStatPay(opened.statPay ?? [], ['eve'], pay, {}) }, { ...opened }));
  await dispatch(createHoliday(opened));
  await choose({ flatAmount: '300' });
  await choose({ hours: '4' });
  const saved = { ...opened, statPay: [{ employeeId: 'eve', hours: '4' }] };
  expect([await stored(opened.date), getState().holidays.createSuccess]).toEqual([saved, saved]);
  await dispatch(deleteHoliday(opened));
});

test('what a new holiday has filled in gives way to the one that somebody else has made of the day', async () => {
  const [eve, cy, bob] = [hours('eve'), hours('cy'), hours('bob')];
  const [date, theirs] = ['2025-01-01', { employeeId: 'eve', flatAmount: '300' }];
  const opening: Holiday = { date, title: '', percentIncrease: 1.5, statPay: [eve, cy] };
  const edited = { ...opening, title: 'New Year', statPay: [eve, cy, bob] };
  await dispatch(createHoliday({ date, title: 'Holiday', percentIncrease: 2, statPay: [theirs] }));
  await dispatch(createHoliday(edited, null, opening));
  const merged = { date, title: 'New Year', percentIncrease: 2, statPay: [theirs, bob] };
  expect(await stored(date)).toEqual(merged);
  expect(getState().holidays.createSuccess).toEqual(merged);

  await dispatch(deleteHoliday(merged));
  await dispatch(createHoliday({ date, title: 'Holiday', percentIncrease: 2 }));
  await dispatch(createHoliday(edited, null, { ...opening }));
  expect(await stored(date)).toEqual({ ...edited, percentIncrease: 2 });

  await dispatch(deleteHoliday(merged));
  await dispatch(createHoliday(edited, null, { ...opening }));
  expect(await stored(date)).toEqual(edited);
  expect(getState().holidays.createSuccess).toEqual(edited);
  await dispatch(deleteHoliday(edited));
});

test('whoever saves a holiday that somebody else has saved since it was opened is told', async () => {
  const date = '2025-07-01';
  const pay = (hours: string, ...ids: string[]) => ids.map((employeeId) => ({ employeeId, hours }));
  const opening: Holiday = { date, title: '', percentIncrease: 1.5, statPay: pay('6', 'eve') };
  const hers = { ...opening, statPay: pay('8', 'eve', 'cy') };
  const his = { ...opening, statPay: pay('6', 'eve', 'cy', 'bob') };
  expect(await dispatch(createHoliday(hers, null, { ...opening }))).toBe(false);
  expect(await dispatch(createHoliday(his, null, { ...opening }))).toBe(true);
  const merged = { ...opening, statPay: [...pay('8', 'eve'), ...pay('6', 'cy', 'bob')] };
  expect(await stored(date)).toEqual(merged);

  const path = `CompanyHolidays/${getState().company.data.pin}/Holidays/${date}`;
  await updateDoc(doc(firestore(), path), { 'paid.eve': date });
  expect(await dispatch(createHoliday(his, { ...merged }))).toBe(false);
  expect(await dispatch(createHoliday(hers, { ...merged }))).toBe(true);
  await dispatch(deleteHoliday(his));
});

test('a range is read once or followed, and never brings the days around it', async () => {
  const { pin } = getState().company.data;
  await dispatch(createHoliday(boxingDay));
  expect(Object.keys(await fetchHolidays(pin, firstDay))).toEqual([christmas.date]);
  expect(await fetchHolidays(pin, { start: '2024-01-01', end: '2024-01-31' })).toEqual({});

  dispatch(loadHolidays(firstDay, true, 'planner'));
  const stop = dispatch(loadHolidays({ start: '2024-12-01', end: '2024-12-31' }, true, 'planner'));
  // Nobody waits for the first range any more, so it must not count as a failed load later.
  expect(getLoads(getState(), { ...firstDay, records: 'holidays' }).map(({ loading }) => loading)).toEqual([
    false,
    true,
  ]);
  await soon(() => expect(shownDays()).toEqual([christmas.date, boxingDay.date]));
  await soon(() => expect(server.openListeners()).toBe(1));
  await dispatch(deleteHoliday(boxingDay));
  expect(getState().holidays.deleteSuccess).toEqual(boxingDay);
  await soon(() => expect(shownDays()).toEqual([christmas.date]));
  stop();
  expect(getListenersManager().listenerExists('holidays-planner')).toBe(false);
});

test('without a connection the holidays stay that the device has kept', async () => {
  const dateRange = { start: '2025-12-01', end: '2025-12-31' };
  const kept: Holiday = { ...christmas, date: '2025-12-25' };
  dispatch({ type: ActionTypes.GET_HOLIDAYS_SUCCESS, dateRange, holidays: [[kept.date, kept]] });
  await disableNetwork(firestore());
  dispatch(loadHolidays(dateRange));
  const stop = dispatch(loadHolidays(dateRange, true, 'planner'));
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(shownDays()).toContain(kept.date);
  await enableNetwork(firestore());
  await soon(() => expect(shownDays()).not.toContain(kept.date));
  stop();
});
