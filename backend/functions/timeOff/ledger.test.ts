import { addDays } from '@/domain/dates/dates';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { getBalancesFromRequest } from '@/domain/timeOff/requests';
import { countsAsTimeOff } from '@/domain/totals/timeOffTotals';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer();
afterAll(server.stop);
const { database, firestore } = await import('../shared/firebase');
const { bookRequest } = await import('./ledger');
const { markLeave } = await import('../days/leaveMarks');

const [MON, TUE] = ['2024-03-04', '2024-03-05'] as const;
const request: TimeOffRequest = {
  id: 'r',
  policy: 'holiday',
  note: '',
  days: [MON, TUE],
  spanOfDay: '3/4',
  startDate: MON,
  endDate: TUE,
  startTime: null,
  endTime: null,
  requiresApproval: true,
  approvalStatus: 'pending',
  approvalNote: '',
  submittedBy: 'ann',
  approvedBy: '',
  createdAt: 1,
  updatedAt: 1,
  balanceUsed: 1.5,
  dailyBalance: { [MON]: { paid: 0.75, unpaid: 0 }, [TUE]: { paid: 0.75, unpaid: 0 } },
  timeUnit: 'days',
};

let pin = '';
beforeEach(async () => {
  pin = `company-${crypto.randomUUID()}`;
  await database.ref(`Companies/${pin}`).set({ pin, owner: 'boss', name: 'Acme' });
  await policy().set({ id: 'holiday', timeUnit: 'days', balance: 2, dateCreated: '2020-01-01', yearEnd: null });
});

const stored = () => firestore.doc(`TimeOff/${pin}/Requests/r`);
const policy = () => firestore.doc(`TimeOff/${pin}/Policies/holiday`);
const balance = () => firestore.doc(`TimeOff/${pin}/Balances/ann`);

async function booked() {
  await server.idle();
  const used = (await balance().get()).get('holiday.used');
  const history = await balance().collection('History').get();
  const amounts = history.docs.map((entry) => [entry.get('type'), entry.get('balance')]);
  return { used, history: Object.fromEntries(amounts) };
}

const taken = { used: { [MON]: -1.5 }, history: { request: -1.5 } };

test('a request is taken off the balance once, whatever comes twice or at once', async () => {
  await stored().set(request);
  await Promise.all([1, 2, 3].map(() => bookRequest(pin, 'r', 'ann')));
  expect(await booked()).toEqual(taken);
  await stored().update({ approvalStatus: 'approved' });
  expect(await booked()).toEqual(taken);
});

test.each([
  ['denied', 'request-denied', () => stored().update({ approvalStatus: 'denied' })],
  ['deleted', 'request-deleted', () => stored().delete()],
])('one that is %s comes back once', async (_, type, change) => {
  await stored().set(request);
  await booked();
  await change();
  await Promise.all([1, 2].map(() => bookRequest(pin, 'r', 'ann')));
  const returned = { used: { [MON]: 0 }, history: { request: -1.5, [type]: 1.5 } };
  expect(await booked()).toEqual(returned);
  await stored().delete();
  expect(await booked()).toEqual(returned);
});

test('one that went before anybody looked books nothing, and nobody gains leave by asking for less than none', async () => {
  await bookRequest(pin, 'r', 'ann');
  expect(await booked()).toEqual({ used: undefined, history: {} });
  await stored().set({ ...request, balanceUsed: -10, requiresApproval: false, approvedBy: 'boss' });
  expect((await booked()).used).toEqual(taken.used);
});

const free = { requiresApproval: false, approvalStatus: 'approved' } as const;

/** The request as its sender would like it: every day paid. */
function claim(id: string, startDate: string, length: number, fields: Partial<TimeOffRequest> = {}): TimeOffRequest {
  const form: TimeOffRequest = { ...request, ...free, id, spanOfDay: 'full', createdAt: 0, startDate };
  const filled = { ...form, endDate: addDays(startDate, length - 1), ...fields };
  const { days, dailyBalance, balanceUsed } = getBalancesFromRequest(filled, Infinity, filled.timeUnit);
  return { ...filled, days, dailyBalance, balanceUsed, createdAt: 1, ...fields };
}

/** Files requests at once, and tells what became of each. */
async function file(...requests: TimeOffRequest[]): Promise<string[]> {
  const places = requests.map(({ id }) => firestore.doc(`TimeOff/${pin}/Requests/${id}`));
  await Promise.all(places.map((place, index) => place.set({ ...requests[index] })));
  await server.idle();
  return (await firestore.getAll(...places)).map((found) => {
    const saved = found.data() as TimeOffRequest;
    const { paidBalance, unpaidBalance } = getBalancesFromRequest(saved, 0, saved.timeUnit);
    expect(countsAsTimeOff(saved)).toBe(saved.approvalStatus === 'approved');
    return `${saved.approvalStatus}: ${paidBalance} + ${unpaidBalance} of ${saved.balanceUsed}`;
  });
}

const forged = { dailyBalance: { [MON]: { paid: 50 } }, balanceUsed: 0 };
const pending = { requiresApproval: true, approvalStatus: 'pending' } as const;

test.each<[string, TimeOffRequest, policy: object, outcome: string]>([
  ['the balance covers', claim('r', MON, 2), {}, 'approved: 2 + 0 of 2'],
  ['goes beyond the balance', claim('r', MON, 30), {}, 'pending: 2 + 28 of 30'],
  ['may go beyond it', claim('r', MON, 30), { allowNegativeBalance: true }, 'approved: 2 + 28 of 30'],
  ['names other amounts than its days', claim('r', MON, 1, forged), {}, 'approved: 1 + 0 of 1'],
  ['does so before an admin', claim('r', MON, 1, { ...forged, ...pending }), {}, 'pending: 1 + 0 of 1'],
  ['has a deleted policy', claim('r', MON, 1), { deleted: true }, 'denied: 0 + 0 of 0'],
  ['has no times for its hours', claim('r', MON, 1), { timeUnit: 'hours' }, 'denied: 0 + 0 of 0'],
  ['lasts for years', { ...claim('r', MON, 1), endDate: '9999-12-31' }, {}, 'denied: 0 + 0 of 0'],
  ['an admin entered', claim('r', MON, 2, { approvedBy: 'boss' }), {}, 'approved: 2 + 0 of 2'],
  ['an admin entered for more than there is', claim('r', MON, 3, { approvedBy: 'boss' }), {}, 'pending: 2 + 1 of 3'],
])('leave that %s', async (_, sent, settings, outcome) => {
  await policy().set(settings, { merge: true });
  expect(await file(sent)).toEqual([outcome]);
});

test.each(['', 'boss'])('requests sent at once share neither a day nor the balance, approved by "%s"', async (by) => {
  const approvedBy = { approvedBy: by };
  const twice = await file(claim('a', MON, 1, approvedBy), claim('b', MON, 1, approvedBy));
  expect(twice.sort()).toEqual(['approved: 1 + 0 of 1', 'denied: 0 + 0 of 0']);
  // Also in a later year.
  const later = await file(claim('c', '2090-03-06', 2, approvedBy), claim('d', '2090-04-03', 2, approvedBy));
  expect(later.sort()).toEqual(['approved: 2 + 0 of 2', 'pending: 0 + 2 of 2']);
});

test('leave stands on its days while it is approved', async () => {
  const marks = async () => {
    await server.idle();
    return (await database.ref(`RecordedDates/${pin}`).get()).val();
  };
  await stored().set({ ...request, days: [MON, TUE, '../../Companies'] });
  expect(await marks()).toBeNull();
  const approved: TimeOffRequest = { ...request, approvalStatus: 'approved' };
  await stored().update({ approvalStatus: 'approved' });
  const timeOff = { ann: ['r'] };
  expect(await marks()).toEqual({ [MON]: { date: MON, timeOff }, [TUE]: { date: TUE, timeOff } });
  await stored().delete();
  await markLeave(pin, 'r', request, approved);
  expect(await marks()).toBeNull();
});
