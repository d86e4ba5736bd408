import { vi } from 'vitest';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { getArrival, selectTimeOffRequestsByDate } from '@/store/selectors';
import { listenToTimeline } from './timeline.web';

const { getDocs, listen, stop } = vi.hoisted(() => ({ getDocs: vi.fn(), listen: vi.fn(), stop: vi.fn() }));
vi.mock('firebase/firestore/lite', () => ({ getDocs, query: vi.fn(), where: vi.fn() }));
vi.mock('@/services/firebase/directFirestore', () => ({ directCollectionOf: vi.fn() }));
vi.mock('@/services/firebase/firestore', () => ({ collectionOf: (path: string) => ({ path }) }));
vi.mock('./requests', async (original) => ({
  ...(await original<object>()),
  listenToTimeOffRequestsDateRange: listen,
}));

const range = { start: '2024-03-01', end: '2024-03-31' };
const request = { id: 'leave', days: ['2024-03-10', '2024-03-11'] };
const answerAfter = (delay: number) => () =>
  new Promise((resolve) => setTimeout(resolve, delay, { docs: [{ id: request.id, data: () => request }] }));

function open(read: () => Promise<unknown>) {
  getDocs.mockImplementation(read);
  listen.mockReturnValue(() => stop);
  const { dispatch, getState } = createStore();
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin: 'ann', owner: 'ann', name: 'Larkfield' } });
  return {
    close: dispatch(listenToTimeline(range)),
    shown: () => selectTimeOffRequestsByDate(getState())['2024-03-11'],
    arrival: () => getArrival(getState(), { ...range, records: 'leave' }),
  };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
});

test.each([
  ['is shown', answerAfter(100), [request]],
  ['fails', () => Promise.reject(new Error('offline')), undefined],
  ['comes too late to be the latest', answerAfter(60_000), undefined],
])('the listeners take over from a direct read that %s', async (_, read, expected) => {
  const { close, shown, arrival } = open(read);
  await vi.runAllTimersAsync();
  expect(shown()).toEqual(expected);
  // Whether the load has failed is for the listeners to say.
  expect(arrival()).toBe(expected ? 'arrived' : 'awaited');
  expect(listen.mock.calls).toEqual([[range, undefined, expected !== undefined]]);
  close();
  expect(stop).toHaveBeenCalledTimes(1);
});

test.each([50, 150])('a month that is left after %i ms starts no listener', async (time) => {
  const { close } = open(answerAfter(100));
  await vi.advanceTimersByTimeAsync(time);
  close();
  await vi.runAllTimersAsync();
  expect(listen).not.toHaveBeenCalled();
});
