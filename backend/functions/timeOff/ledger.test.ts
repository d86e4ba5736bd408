import { vi } from 'vitest';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer();
afterAll(server.stop);
vi.setConfig({ testTimeout: 20_000 });
const { database, firestore } = await import('../shared/firebase');
const { bookRequest } = await import('./ledger');
const { markLeave } = await import('../days/leaveMarks');

const [MON, TUE] = ['2024-03-04', '2024-03-05'] as const;
const request: TimeOffRequest = {
  id: 'r',
  policy: 'holiday',
  note: '',
  days: [MON, TUE],
  spanOfDay: 'full',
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
  dailyBalance: {},
  timeUnit: 'days',
};

let pin = '';
beforeEach(async () => {
  pin = `company-${crypto.randomUUID()}`;
  await database.ref(`Companies/${pin}`).set({ pin, owner: 'boss', name: 'Acme' });
});

const stored = () => firestore.doc(`TimeOff/${pin}/Requests/r`);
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
  await stored().set({ ...request, balanceUsed: -10 });
  expect((await booked()).used).toEqual({ [MON]: 0 });
});

test('leave that nobody approves takes what its days come to, or waits for an admin', async () => {
  await firestore.doc(`TimeOff/${pin}/Policies/holiday`).set({ id: 'holiday', timeUnit: 'days' });
  const half = { paid: 0.5, unpaid: 0 };
  const free: TimeOffRequest = {
    ...request,
    requiresApproval: false,
    approvalStatus: 'approved',
    spanOfDay: '1/2',
    balanceUsed: 1,
    dailyBalance: { [MON]: half, [TUE]: { paid: 0.2, unpaid: 0.3 } },
  };
  const claims: [status: string, Partial<TimeOffRequest>][] = [
    ['approved', {}],
    ['pending', { balanceUsed: 0 }],
    ['pending', { dailyBalance: { [MON]: half, [TUE]: { paid: 90 } } }],
    ['pending', { startDate: '2020-03-04' }],
    ['pending', { timeUnit: 'hours' }],
  ];
  for (const [status, claim] of claims) {
    await stored().set({ ...free, ...claim });
    await server.idle();
    expect([claim, (await stored().get()).get('approvalStatus')]).toEqual([claim, status]);
    await stored().delete();
  }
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
