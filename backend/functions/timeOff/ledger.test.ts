import { vi } from 'vitest';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { startTestServer } from '../testServer';

const server = await startTestServer();
afterAll(server.stop);
vi.setConfig({ testTimeout: 20_000 });
const { database, firestore } = await import('../firebase');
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
