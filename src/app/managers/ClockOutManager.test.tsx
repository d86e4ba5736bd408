import AsyncStorage from '@react-native-async-storage/async-storage';
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { WorkDayFormats } from '@/domain/constants';
import { HOUR_MS } from '@/domain/dates/dates';
import type { ClockEventName, WorkDay } from '@/domain/records/workDay';
import type { ClockInCache } from '@/features/workdays/offline/clockInCache';
import { getWorkDays } from '@/features/workdays/operations/readWorkDays';
import { keepClockOut } from '@/features/workdays/provider/pressedClockOut';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { ClockOutManager } from './ClockOutManager';

const cache = vi.hoisted(() => ({
  save: vi.fn<ClockInCache['save']>(async (_event, onKept) => void onKept?.()),
  getCacheAsync: async () => ({}),
  listenToWorkDayTimer: () => () => {},
  listenToEntries: () => () => {},
}));
vi.mock('@/features/workdays/offline/clockInCache', () => ({ getClockInCache: () => cache }));
vi.mock('@/features/workdays/operations/readWorkDays');

const [start, end] = ['2024-03-05T08:00:00+00:00', '2024-03-05T16:00:00+00:00'];
const running: WorkDay = {
  id: 'shift',
  employeeID: 'eve',
  date: '2024-03-05',
  queryDate: '2024-03-05',
  duration: 0,
  startDate: start,
  timerStart: start,
  startTime: start,
};
const over = { startDate: null, endTime: '2024-03-05T15:30:00+00:00', duration: 7.5 * HOUR_MS };
const pressedBy = (employeeId: string, event: ClockEventName) => ({
  editHistory: [{ employeeId, event, timestamp: Date.parse(end) + 1, deviceInfo: null }],
});

/** Eve has pressed "Clock Out" at 16:00, and opens the app the next morning. */
async function openApp(stands: Partial<WorkDay> | null, [account, pin] = ['eve', 'pin']) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-06T07:00:00Z') });
  await AsyncStorage.clear();
  cache.save.mockClear();
  vi.mocked(getWorkDays).mockResolvedValue(stands ? [{ ...running, ...stands }] : []);
  const press = { workDay: running, previousWorkDay: running, employeeId: 'eve', time: Date.parse(end) };
  keepClockOut({ ...press, account: 'eve', pin: 'pin' });
  const [store, alert] = [createStore(), vi.fn()];
  const company = { pin, owner: 'boss', name: 'Acme', timeFormatOption: WorkDayFormats.detail, breakRequired: true };
  store.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  const activeUser = { id: account, email: null, emailVerified: true };
  store.dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser });
  renderInScreen(
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <ClockOutManager />
      </AlertContext>
    </Provider>,
  );
  return alert;
}
afterEach(() => void vi.useRealTimers());

const isForgotten = () => waitFor(async () => expect(await AsyncStorage.getAllKeys()).toEqual([]));

test('whoever left the question about her break is asked again, and goes home as of the press', async () => {
  await openApp({});
  const dialog = within(await screen.findByRole('dialog', { name: 'Break' }));
  dialog.getByText('Clocking out as of Tuesday, 4:00pm.');
  fireEvent.change(dialog.getByRole('textbox'), { target: { value: '30' } });
  fireEvent.click(dialog.getByRole('button', { name: 'Submit' }));
  await isForgotten();
  expect(cache.save.mock.lastCall?.[0].workDay).toMatchObject({ endTime: end, duration: 7.5 * HOUR_MS });
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test.each<[string, Partial<WorkDay> | null, { lunchTime?: string; told?: RegExp }]>([
  ['has entered her break', { lunchTime: '45' }, { lunchTime: '45' }],
  ['has clocked her out', { ...over, ...pressedBy('boss', 'endingTimer') }, { told: /7h 30m, from 8:00am to 3:30pm/ }],
  ['has deleted her shift', null, { told: /with 8h, was deleted/ }],
  ['sees that she has gone on', pressedBy('eve', 'endingLunch'), {}],
])('nobody is asked for a break any more when the office %s', async (_, stands, { lunchTime, told }) => {
  const alert = await openApp(stands);
  await isForgotten();
  expect(cache.save.mock.calls.map(([{ workDay }]) => workDay)).toMatchObject(
    lunchTime ? [{ endTime: end, lunchTime }] : [],
  );
  expect(alert.mock.calls.map(([, message]) => message)).toEqual(told ? [expect.stringMatching(told)] : []);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test.each([
  ['account', ['boss', 'pin']],
  ['company', ['eve', 'other']],
])('a "Clock Out" is no business of another %s', async (_, viewer) => {
  await openApp({}, viewer as [string, string]);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(await AsyncStorage.getAllKeys()).toHaveLength(1);
});
