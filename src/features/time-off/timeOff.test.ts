import { disableNetwork, enableNetwork } from 'firebase/firestore';
import { vi } from 'vitest';
import type { TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import { userBalanceForPolicy } from '@/domain/timeOff/balances';
import { generateDefaultTimeOffRequestState, getBalancesFromRequest } from '@/domain/timeOff/requests';
import { enterOwnCompany, joinCompanyOf, soon } from '@/features/testCompany';
import { firestore } from '@/services/firebase/firestore';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { getArrival } from '@/store/selectors/followed';
import { selectTimeOffRequestsByDate, selectTimeOffRequestsByUserByDate } from '@/store/selectors/timeOff';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { listenToTimeOffRequests, listenToTimeOffRequestsDateRange } from './listeners/requests';
import {
  approveRequest,
  deleteTimeOffPolicy,
  deleteTimeOffRequest,
  fetchTimeOffRequests,
  listenToPendingRequests,
  listenToTimeOffBalances,
  listenToTimeOffPolicies,
  loadBalanceHistory,
  saveTimeOffPolicy,
  saveTimeOffRequest,
  updateBalances,
} from '.';
import { generateDefaultTimeOffPolicyState, stateToTimeOffPolicy } from './policies/policyForm';

// Ann uses the app: as the owner of one company and as an employee of Bob's.
const server = await startTestServer();
afterAll(server.stop);
setServer(server);
const admin = await import('../../../backend/functions/shared/firebase');

const store = createStore();
const { dispatch, getState } = store;
const stored = (path: string) => admin.firestore.doc(`TimeOff/${getState().company.data.pin}/${path}`);

const policy: TimeOffPolicy = {
  ...stateToTimeOffPolicy({ ...generateDefaultTimeOffPolicyState(), balance: '10,5' }),
  id: 'leave',
  dateCreated: '2024-01-01',
};
let ann = '';

function createRequest(id: string, startDate: string, endDate: string, submittedBy = ann): TimeOffRequest {
  const form: TimeOffRequest = {
    ...generateDefaultTimeOffRequestState(submittedBy),
    id,
    policy: 'leave',
    startDate,
    endDate,
    spanOfDay: '1/2',
    timeUnit: 'days',
    requiresApproval: true,
    approvalStatus: 'pending',
  };
  const { days, dailyBalance, balanceUsed } = getBalancesFromRequest(form, 10, 'days');
  return { ...form, days, dailyBalance, balanceUsed, createdAt: Date.now(), updatedAt: Date.now() };
}

async function balanceOf(userId: string): Promise<number> {
  await server.idle();
  const balance = (await stored(`Balances/${userId}`).get()).data();
  return userBalanceForPolicy(new Map(balance && [[userId, balance]]), policy, userId, '2024-07-01');
}

beforeAll(async () => {
  ann = (await enterOwnCompany(store)).owner;
  await dispatch(saveTimeOffPolicy(policy));
});

test('a request counts once, however often it is sent, decided and deleted', async () => {
  const request = createRequest('once', '2024-03-04', '2024-03-06');
  await dispatch(saveTimeOffRequest(request));
  // The answer got lost; by now the balance, and so the split, is another.
  await dispatch(saveTimeOffRequest({ ...request, createdAt: Date.now() + 9, dailyBalance: {} }));
  expect(await balanceOf(ann)).toBe(9);
  await expect(dispatch(saveTimeOffRequest({ ...request, endDate: '2024-03-07' }))).rejects.toThrow('already-saved');

  dispatch(listenToPendingRequests());
  await soon(() => expect([...getState().timeOff.pendingRequests.keys()]).toEqual(['once']));
  await dispatch(approveRequest(request, false, 'Too busy'));
  await dispatch(approveRequest(request, false, 'Too busy'));
  await expect(dispatch(approveRequest(request, true, ''))).rejects.toThrow('not-pending');
  expect((await stored('Requests/once').get()).data()).toMatchObject({ approvalStatus: 'denied', approvedBy: ann });
  await soon(() => expect(getState().timeOff.pendingRequests.size).toBe(0));
  expect(await balanceOf(ann)).toBe(10.5);

  await dispatch(deleteTimeOffRequest(request));
  await dispatch(deleteTimeOffRequest(request));
  await expect(dispatch(approveRequest(request, true, ''))).rejects.toThrow('record-deleted');
  expect(await balanceOf(ann)).toBe(10.5);
  expect(await loadBalanceHistory(ann, 'leave', ann)).toMatchObject([
    { type: 'request-denied', balance: 1.5 },
    { type: 'request', balance: -1.5 },
  ]);
});

test('leave that was paid while its deletion was asked about stays until that was asked again', async () => {
  const request = createRequest('paid', '2024-03-11', '2024-03-12');
  await dispatch(saveTimeOffRequest(request));
  await stored('Requests/paid').update({ paidDays: ['2024-03-11'] });
  const paid = await dispatch(deleteTimeOffRequest(request));
  expect(paid).toMatchObject({ id: 'paid', paidDays: ['2024-03-11'] });
  expect((await stored('Requests/paid').get()).exists).toBe(true);
  expect(await dispatch(deleteTimeOffRequest(paid!))).toBeUndefined();
  expect((await stored('Requests/paid').get()).exists).toBe(false);
});

test('everybody is granted an amount once, also on a second try', async () => {
  const userIds = Array.from({ length: 201 }, (_, index) => `user-${index}`);
  const grant = (people: string[], amount: number, id: string) =>
    updateBalances(ann, people, 'leave', amount, '2024-05-10', id);
  await grant(userIds.slice(0, 3), -2, 'a');
  await grant(userIds, -2, 'a');
  await grant(userIds.slice(0, 1), 0.5, 'b');
  expect(await Promise.all(['user-0', 'user-1', 'user-200'].map(balanceOf))).toEqual([9, 8.5, 8.5]);
  expect(await loadBalanceHistory(ann, 'leave', 'user-0')).toMatchObject([
    { id: 'b', type: 'grant', balance: 0.5 },
    { id: 'a', type: 'grant', balance: -2 },
  ]);
});

test('of the amounts that are tried for one adjustment the last one stands', async () => {
  const grant = (amount: number, people = ['zoe', 'max']) =>
    updateBalances(ann, people, 'leave', amount, '2024-05-10', 'tried');
  // The answers got lost, and the first try reached one of the two only.
  await grant(5, ['zoe']);
  await grant(3);
  await grant(3);
  expect(await Promise.all(['zoe', 'max'].map(balanceOf))).toEqual([13.5, 13.5]);
  await Promise.all([grant(7), grant(0), grant(-1)]);
  expect(await Promise.all(['zoe', 'max'].map(balanceOf))).toEqual([9.5, 9.5]);
  const booked = (await loadBalanceHistory(ann, 'leave', 'zoe')).map(({ balance }) => balance);
  expect(booked.reduce((sum, balance) => sum + balance)).toBe(-1);
});

test('a range brings its requests once for each day, and lets go of deleted ones', async () => {
  const long = createRequest('long', '2024-08-01', '2024-08-25');
  const other = createRequest('other', '2024-08-12', '2024-08-12', 'eve');
  await Promise.all([long, other].map((request) => dispatch(saveTimeOffRequest(request))));
  const found = await fetchTimeOffRequests(ann, { start: '2024-08-09', end: '2024-08-20' });
  expect(Object.entries(found).map(([day, requests]) => [day, requests.length])).toEqual(
    long.days.map((day) => [day, day === '2024-08-12' ? 2 : 1]),
  );
  expect(await fetchTimeOffRequests(ann, { start: '2024-08-12', end: '2024-08-12' }, 'eve')).toEqual({
    '2024-08-12': [expect.objectContaining({ id: 'other' })],
  });

  const shown = () => Object.values(selectTimeOffRequestsByDate(getState())).map(({ length }) => length);
  const counts = new Set<number>();
  const stopCounting = store.subscribe(() => counts.add(shown().length));
  const stop = dispatch(listenToTimeOffRequestsDateRange({ start: '2024-08-11', end: '2024-08-21' }));
  await soon(() => expect(shown().sort()).toEqual([1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2]));
  const range = { start: '2024-08-12', end: '2024-08-20', records: 'leave' } as const;
  await soon(() => expect(getArrival(getState(), range)).toBe('arrived'));
  // Its first days alone would pass for a range without leave.
  expect([...counts]).toEqual([0, 11]);
  stopCounting();
  await dispatch(deleteTimeOffRequest(long));
  await soon(() => expect(shown().sort()).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1]));
  stop();
});

test('leave that cannot be read does not pass for none', async () => {
  const { pin } = getState().company.data;
  await disableNetwork(firestore());
  const read = fetchTimeOffRequests(pin, { start: '2031-01-01', end: '2031-01-31' });
  await expect(read.finally(() => enableNetwork(firestore()))).rejects.toThrow();
});

test('a policy that was deleted meanwhile stays deleted', async () => {
  const stop = dispatch(listenToTimeOffPolicies());
  await soon(() => expect(getState().timeOff.policies.get('leave')).toMatchObject({ balance: 10.5 }));
  await dispatch(saveTimeOffPolicy({ ...policy, id: 'old' }));
  await dispatch(deleteTimeOffPolicy({ ...policy, id: 'old' }));
  const edit = dispatch(saveTimeOffPolicy({ ...policy, id: 'old', name: 'New' }, { ...policy, id: 'old' }));
  await expect(edit).rejects.toThrow('record-deleted');
  await soon(() => expect(getState().timeOff.policies.get('old')).toMatchObject({ name: policy.name, deleted: true }));
  stop();
});

test('an edit of a policy leaves what another admin changed since it was opened', async () => {
  const opened = { ...policy, id: 'shared' };
  await stored('Policies/shared').set({ ...opened, balance: 20 });
  await dispatch(saveTimeOffPolicy({ ...opened, name: 'Renamed' }, opened));
  expect((await stored('Policies/shared').get()).data()).toMatchObject({ name: 'Renamed', balance: 20 });
});

test('a year end that one admin switches off while another moves it does not count unseen', async () => {
  const opened = { ...policy, id: 'year', modifiedYearEnd: true, yearEnd: { month: 3, day: 31 } };
  const moved = { modifiedYearEnd: true, yearEnd: { month: 6, day: 30 } };
  await stored('Policies/year').set({ ...opened, modifiedYearEnd: false, yearEnd: null });
  await dispatch(saveTimeOffPolicy({ ...opened, ...moved }, opened));
  expect((await stored('Policies/year').get()).data()).toMatchObject(moved);
});

test('an employee sees, files and withdraws only their own requests', async () => {
  const bob = await server.connect();
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: await joinCompanyOf(bob) });
  await stored('Policies/leave').set(policy);
  await stored('Requests/ofBob').set(createRequest('ofBob', '2024-03-04', '2024-03-04', bob.uid));

  const listed = vi.fn();
  const stops = [
    dispatch(listenToTimeOffRequests(15, ({ requestIds }) => listed(requestIds))),
    dispatch(listenToTimeOffRequestsDateRange({ start: '2024-03-01', end: '2024-03-05' })),
    dispatch(listenToTimeOffRequestsDateRange({ start: '2024-03-01', end: '2024-03-05' }, ann)),
    dispatch(listenToTimeOffBalances()),
  ];
  const own = createRequest('own', '2024-03-04', '2024-03-04');
  await dispatch(saveTimeOffRequest(own));
  await dispatch(saveTimeOffRequest(own));
  await soon(() => {
    expect(listed).toHaveBeenLastCalledWith(['own']);
    expect(selectTimeOffRequestsByDate(getState())['2024-03-04']).toHaveLength(1);
    expect(selectTimeOffRequestsByUserByDate(getState(), { userId: ann })['2024-03-04']).toHaveLength(1);
    expect(getState().timeOff.balances.toJS()).toEqual({ [ann]: { leave: { used: { '2024-03-04': -0.5 } } } });
  });
  await expect(dispatch(approveRequest(own, true, ''))).rejects.toThrow('permission');
  await dispatch(deleteTimeOffRequest(own));
  await dispatch(deleteTimeOffRequest(own));
  await soon(() => expect(listed).toHaveBeenLastCalledWith([]));
  for (const stop of stops) stop();
});
