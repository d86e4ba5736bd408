import { disableNetwork, enableNetwork, waitForPendingWrites } from 'firebase/firestore';
import { vi } from 'vitest';
import { loadHolidays } from '@/features/scheduling';
import { addWorkDay, payWorkDays } from '@/features/workdays';
import { listenToPayments } from '@/features/workdays/listeners/payments';
import { HOUR_MS, toDay } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import type { WorkDay } from '@/domain/records/workDay';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { generateDefaultTimeOffRequestState } from '@/domain/timeOff/requests';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { getHolidayCache, getPayments, getTimeOffRequestCache, workDaysEmployeeDateRange } from '@/store/selectors';
import type { Turn } from '@/services/server/inTurn';
import { setServer } from '@/services/server/serverUrl';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { enterOwnCompany, soon } from '../testCompany';

type Event = (() => Promise<void>) | undefined;
const line = vi.hoisted(() => ({ breaks: undefined as Event, overtakes: undefined as Event }));
vi.mock(import('@/services/server/inTurn'), async (original) => {
  const { inTurn } = await original();
  return {
    async inTurn(pin, subjects, name, work, records) {
      if (line.breaks) {
        await line.breaks();
        throw new Error('timeout');
      }
      const write = (turn: Turn): Turn => ({
        ...turn,
        async write(...paths) {
          await line.overtakes?.();
          return turn.write(...paths);
        },
      });
      return inTurn(pin, subjects, name, (turn) => work(write(turn)), records);
    },
  };
});

const server = await startTestServer();
afterAll(server.stop);
setServer(server);
const { database, firestore } = await import('../../../backend/functions/shared/firebase');

const { dispatch, getState, subscribe } = createStore();
let company: Company;
beforeAll(async () => {
  company = await enterOwnCompany({ dispatch, getState });
  dispatch(listenToPayments());
});

const MARCH = { start: '2024-03-01', end: '2024-03-31' };
const APRIL = { start: '2024-04-01', end: '2024-04-30' };
const people = ['eve', 'cal', 'dan'];

test('holiday pay that is marked for several people at once stays so, and is due again for a holiday made anew', async () => {
  const date = '2024-03-29';
  const statPay = people.map((employeeId) => ({ employeeId, flatAmount: '240' }));
  const holiday = firestore.doc(`CompanyHolidays/${company.pin}/Holidays/${date}`);
  await holiday.set({ date, title: 'Good Friday', percentIncrease: 1, statPay } satisfies Holiday);
  dispatch(loadHolidays(MARCH, true, 'test'));
  await soon(() => expect(getState().holidays.data.has(date)).toBe(true));

  const done: string[] = [];
  const owedAgain = new Set<string>();
  const stop = subscribe(() => {
    const marks = getHolidayCache(getState()).get(date)?.paid;
    for (const id of done) if (!marks?.[id]) owedAgain.add(id);
  });
  await Promise.all(
    people.map(async (id) => {
      await dispatch(payWorkDays([], id, MARCH, true));
      done.push(id);
    }),
  );
  const paid = Object.fromEntries(people.map((id) => [id, toDay()]));
  expect(getHolidayCache(getState()).get(date)?.paid).toEqual(paid);
  await soon(async () => expect((await holiday.get()).get('paid')).toEqual(paid));
  await server.idle();
  expect(getHolidayCache(getState()).get(date)?.paid).toEqual(paid);
  stop();
  expect([...owedAgain]).toEqual([]);

  // Seconds later, when the payments are no longer laid over the records.
  dispatch({ type: ActionTypes.PAYMENTS_FOLLOWED, storedAt: Date.now() });
  expect(getHolidayCache(getState()).get(date)?.paid).toEqual(paid);
  const record = (await holiday.get()).data() as Holiday;
  await holiday.delete();
  await holiday.set({ ...record, paid: {} });
  await soon(() => expect(getHolidayCache(getState()).get(date)?.paid).toEqual({}));
  await dispatch(payWorkDays([], 'eve', MARCH, true));
  await soon(async () => expect((await holiday.get()).get('paid')).toEqual({ eve: toDay() }));
});

test('work and holidays become paid in one step, and a refused payment takes back both', async () => {
  const dateRange = { start: '2024-05-01', end: '2024-05-31' };
  const [date, statPay] = ['2024-05-06', [{ employeeId: 'eve', flatAmount: '240' }]];
  await firestore.doc(`CompanyHolidays/${company.pin}/Holidays/${date}`).set({ date, title: 'May Day', statPay });
  dispatch(loadHolidays(dateRange, true, 'test'));
  await dispatch(addWorkDay(buildDefaultWorkDay(company.pin, 'eve', '2024-05-07', company.pin, { duration: HOUR_MS })));
  const look = () => {
    const workDays = workDaysEmployeeDateRange(getState(), { userId: 'eve', dateRange });
    const marks = [...workDays.map(({ paid }) => paid), getHolidayCache(getState()).get(date)?.paid?.eve];
    return marks.map((mark) => (mark ? 'paid' : 'due')).join(' ');
  };
  await soon(() => expect(getHolidayCache(getState()).has(date)).toBe(true));
  const seen = [look()];
  const stop = subscribe(() => void (seen.at(-1) !== look() && seen.push(look())));
  const pay = (isPaid: boolean) =>
    dispatch(
      payWorkDays(workDaysEmployeeDateRange(getState(), { userId: 'eve', dateRange }), 'eve', dateRange, isPaid),
    );

  // No rule takes the day that this device has for today.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('1960-01-01') });
  await expect(pay(true)).rejects.toThrow(/denied/i);
  vi.useRealTimers();
  expect(look()).toBe('due due');
  await pay(true);
  await server.idle();
  await pay(false);
  await server.idle();
  stop();
  expect(seen).toEqual(['due due', 'paid paid', 'due due', 'paid paid', 'due due']);
});

test.each<[string, Partial<WorkDay>, { wasPaid?: boolean; showed?: Partial<WorkDay> }?]>([
  ['has more hours', { duration: 3 * HOUR_MS }],
  ['runs again', { startDate: '2024-03-05T08:00:00+00:00' }],
  ['is for somebody else', { employeeID: 'dan' }],
  ['was paid by another admin', { paid: '2024-03-06' }, { wasPaid: true }],
  ['is due again', {}, { showed: { paid: '2024-03-06' } }],
])(
  'a work day that %s by now is left out of a payment, and told',
  async (_, change, { wasPaid = false, showed } = {}) => {
    const stored = buildDefaultWorkDay(company.pin, 'eve', '2024-03-05', company.pin, { duration: HOUR_MS });
    const others = { ...stored, id: `${stored.id}-other` };
    await Promise.all([stored, others].map((workDay) => dispatch(addWorkDay(workDay))));
    const place = database.ref(`WorkDaysMaster/${company.pin}`);
    await place.child(stored.id).update(change);
    const leftOut = await dispatch(payWorkDays([{ ...stored, ...showed }, others], 'eve', MARCH, true));
    expect(leftOut).toMatchObject({ changed: wasPaid ? [] : [{ id: stored.id }], wasPaid });
    const paid = await Promise.all(
      [stored, others].map(async ({ id }) => (await place.child(`${id}/paid`).get()).val()),
    );
    expect(paid).toEqual([change.paid ?? null, toDay()]);
  },
);

test.each([
  ['one of two days', '2024-06-03', ['2024-06-03', '2024-06-04'], 'due paid'],
  ['the only day', '2024-06-10', ['2024-06-10'], 'due'],
])('more hours on %s that overtake its payment show as due', async (_, changed, days, expected) => {
  const dateRange = { start: days[0] ?? '', end: days.at(-1) ?? '' };
  const shown = days.map((day) => buildDefaultWorkDay(company.pin, 'eve', day, company.pin, { duration: HOUR_MS }));
  for (const workDay of shown) await dispatch(addWorkDay(workDay));
  line.overtakes = async () => {
    line.overtakes = undefined;
    const id = shown.find(({ queryDate }) => queryDate === changed)?.id;
    const count = database.ref(`Turns/${company.pin}/eve/count`);
    await database.ref(`WorkDaysMaster/${company.pin}/${id}/duration`).set(3 * HOUR_MS);
    await count.transaction((taken: number | null) => (taken ?? 0) + 1);
  };
  const leftOut = await dispatch(payWorkDays(shown, 'eve', dateRange, true));
  expect(leftOut).toMatchObject({ changed: [{ queryDate: changed }], wasPaid: false });
  const listed = workDaysEmployeeDateRange(getState(), { userId: 'eve', dateRange });
  expect(listed.map(({ paid }) => (paid ? 'paid' : 'due')).join(' ')).toBe(expected);
});

test('more hours that another admin has paid meanwhile show as paid', async () => {
  const date = '2024-06-17';
  const dateRange = { start: date, end: date };
  const shown = buildDefaultWorkDay(company.pin, 'eve', date, company.pin, { duration: HOUR_MS });
  await dispatch(addWorkDay(shown));
  const stored = database.ref(`WorkDaysMaster/${company.pin}/${shown.id}`);
  await stored.update({ duration: 3 * HOUR_MS });
  line.overtakes = async () => {
    line.overtakes = undefined;
    await stored.update({ paid: toDay() });
    await database.ref(`Turns/${company.pin}/eve/count`).transaction((taken: number | null) => (taken ?? 0) + 1);
  };
  await dispatch(payWorkDays([shown], 'eve', dateRange, true));
  expect(workDaysEmployeeDateRange(getState(), { userId: 'eve', dateRange })).toMatchObject([{ paid: toDay() }]);
});

test('a payment that another admin takes back amid many others shows as due', async () => {
  const marks = database.ref(`PayMarks/${company.pin}/eve/workDays`);
  for (const mark of [toDay(), toDay(), toDay(), false]) {
    await marks.set({ shift: mark });
    await server.idle();
  }
  await soon(() => expect(getPayments(getState()).get('eve')?.marks.workDays?.shift).toBe(false));
});

test('a mark that fails takes back nothing that another device has marked meanwhile', async () => {
  const date = '2024-04-01';
  const statPay = [{ employeeId: 'eve', flatAmount: '240' }];
  const holiday = firestore.doc(`CompanyHolidays/${company.pin}/Holidays/${date}`);
  await holiday.set({ date, title: 'Easter Monday', percentIncrease: 1, statPay } satisfies Holiday);
  const app = (await import('@/services/firebase/firestore')).firestore();
  line.breaks = () => disableNetwork(app);
  await expect(dispatch(payWorkDays([], 'eve', { start: date, end: date }, true))).rejects.toThrow('timeout');
  line.breaks = undefined;
  await holiday.update({ 'paid.eve': '2024-04-02' });
  await enableNetwork(app);
  await waitForPendingWrites(app);
  expect((await holiday.get()).get('paid')).toEqual({ eve: '2024-04-02' });
});

test('leave that was withdrawn before its payment arrived is told', async () => {
  const days = ['2024-03-14', '2024-03-15'];
  const taken: TimeOffRequest = {
    ...generateDefaultTimeOffRequestState('eve'),
    id: 'taken',
    policy: 'sick',
    days,
    startDate: '2024-03-14',
    endDate: '2024-03-15',
    approvedBy: company.pin,
  };
  const sick = { id: 'sick', timeUnit: 'days', balance: 20, dateCreated: '2020-01-01', yearEnd: null };
  await firestore.doc(`TimeOff/${company.pin}/Policies/sick`).set(sick);
  await firestore.doc(`TimeOff/${company.pin}/Requests/taken`).set(taken);
  await server.idle();
  const requestCache = ['taken', 'withdrawn', 'gone'].map((id): [string, TimeOffRequest] => [id, { ...taken, id }]);
  dispatch({ type: ActionTypes.TIME_OFF_REQUESTS_BY_DATE_LOADED, requestsByDate: [], requestCache });
  // Of the last one the screen has heard already.
  const shown = [taken, { ...taken, id: 'withdrawn' }];
  const leave = Object.fromEntries(days.map((day) => [day, shown]));
  const leftOut = await dispatch(payWorkDays([], 'eve', MARCH, true, leave));
  expect(leftOut.changed).toEqual(days.map((queryDate) => ({ id: 'withdrawn', queryDate })));
});

test('leave over the end of a period is paid for its own days, and the next period still owes the others', async () => {
  const days = ['2024-03-30', '2024-03-31', '2024-04-01'];
  const request = firestore.doc(`TimeOff/${company.pin}/Requests/leave`);
  const asked = { id: 'leave', policy: 'sick', days, startDate: '2024-03-30', endDate: '2024-04-01' };
  const leave = { ...generateDefaultTimeOffRequestState('eve'), ...asked, approvedBy: company.pin };
  await request.set(leave);
  // A member can ask for leave on anything. What was denied keeps it.
  const denied = { ...leave, id: 'denied', approvalStatus: 'denied' as const, days: ['2024-03-30.x'] };
  const requestCache = [leave, denied].map((one): [string, TimeOffRequest] => [one.id, one]);
  dispatch({ type: ActionTypes.TIME_OFF_REQUESTS_LOADED, requestIds: [], requestCache });
  const pay = async (range: DateRange, isPaid: boolean) => {
    await dispatch(payWorkDays([], 'eve', range, isPaid));
    await server.idle();
    const { paid, paidDays } = (await request.get()).data() ?? {};
    expect(getTimeOffRequestCache(getState()).get('leave')).toMatchObject({ paid, paidDays });
    return paid ?? paidDays;
  };
  expect(await pay(MARCH, true)).toEqual(days.slice(0, 2));
  expect(await pay(APRIL, true)).toBe('paid');
  expect(await pay(MARCH, false)).toEqual(days.slice(2));
});
