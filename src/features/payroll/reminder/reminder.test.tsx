import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { PayPeriods } from '@/domain/constants';
import type { AccessSettings } from '@/domain/records/company';
import type { LocalNotification } from '@/services/device/localNotificationTypes';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { PayDayManager } from './PayDayManager';
import { planPayDayReminder } from './payDayReminder';
import { useReminderEnd } from './useReminderEnd';

/** What the device would show, by id. */
const waiting = vi.hoisted(() => new Map<string, LocalNotification>());
vi.mock('@/services/device/localNotifications', () => ({
  scheduleLocalNotification: async (notification: LocalNotification) => void waiting.set(notification.id, notification),
  cancelLocalNotification: async (id: string) => void waiting.delete(id),
}));

/** Its periods end on the 20th. */
const company = { pin: 'A', owner: 'A', adminIds: ['ann'], payPeriod: PayPeriods.MONTHLY, cutOffs: [19] };
const at = (time: string) => vi.setSystemTime(new Date(time));

beforeEach(async () => {
  waiting.clear();
  await AsyncStorage.clear();
});
afterEach(() => void vi.useRealTimers());

test.each([
  ['2024-03-19T23:00', '2024-03-20T15:00'],
  ['2024-03-20T09:00', '2024-04-20T15:00'],
  ['2024-03-21T00:00', '2024-04-20T15:00'],
])('at %s the reminder is planned for %s, once', async (now, time) => {
  at('2024-03-01T08:00');
  await planPayDayReminder(company);
  at(now);
  await planPayDayReminder(company);
  expect([...waiting.values()]).toMatchObject([
    { date: new Date(time).getTime(), data: { id: '6969', type: 'pay_day', companyPin: 'A' } },
  ]);
  waiting.clear();
  await planPayDayReminder(company);
  expect(waiting.size).toBe(0);
  await planPayDayReminder({ ...company, pin: 'B' });
  expect([...waiting.values()]).toMatchObject([{ date: new Date(time).getTime(), data: { companyPin: 'B' } }]);
});

function Planner() {
  useReminderEnd();
  return <PayDayManager />;
}

async function openPlanner(access: AccessSettings) {
  const state = createStore().getState();
  const store = createStore({
    ...state,
    company: { ...state.company, data: { ...state.company.data, ...company } },
    activeUser: { ...state.activeUser, data: { ...state.activeUser.data, id: 'ann', access } },
  });
  await act(async () => {
    render(
      <Provider store={store}>
        <Planner />
      </Provider>,
    );
  });
  return store;
}

const expectWaiting = (count: number) => vi.waitFor(() => expect(waiting.size).toBe(count), { timeout: 10_000 });

test('the reminder ends with its company and at sign-out, comes back with the next admin, and ends with the right to wages', async () => {
  const left = await openPlanner({});
  await expectWaiting(1);
  const list = (...pins: string[]) => {
    const companies = Object.fromEntries(pins.map((pin) => [pin, { pin, owner: pin, name: pin }]));
    act(() => void left.dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies }));
  };
  list('A', 'B');
  await planPayDayReminder(company);
  expect(waiting.size).toBe(1);
  list('B');
  await expectWaiting(0);
  const store = await openPlanner({});
  await expectWaiting(1);
  act(() => void store.dispatch({ type: ActionTypes.FIREBASE_AUTH_INACTIVE }));
  await expectWaiting(0);
  await openPlanner({});
  await expectWaiting(1);
  await openPlanner({ wages: false });
  await expectWaiting(0);
});
