import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import { HOUR_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { listenToWorkDaysRange, payWorkDays } from '@/features/workdays';
import { createStore } from '@/store/createStore';
import { daysOffArrived, seenBy } from '@/store/selectors/seenBy';
import { PayPeriodPayList } from './PayPeriodPayList';
import { usePayPeriod } from './usePayPeriod';

vi.mock('@/features/workdays', () => ({
  listenToWorkDaysRange: vi.fn(() => () => {}),
  payWorkDays: vi.fn(() => async () => ({ changed: [], wasPaid: false })),
}));
vi.mock('@/features/scheduling', () => ({ loadHolidays: () => () => () => {} }));

const dateRange = { start: '2024-03-01', end: '2024-03-15' };
const onMark = vi.fn();
const PayDay = () => <PayPeriodPayList {...usePayPeriod(dateRange)} dateRange={dateRange} onMark={onMark} />;

function openPayDay() {
  const store = createStore(seenBy('olga', { ownerWage: '20' }));
  renderInScreen(
    <Provider store={store}>
      <AlertProvider>
        <PayDay />
      </AlertProvider>
    </Provider>,
  );
  return store;
}

/** All that a sum is made of. */
function deliver(store: ReturnType<typeof createStore>, ...workDays: WorkDay[]) {
  const onDays = vi.mocked(listenToWorkDaysRange).mock.lastCall?.[3];
  act(() => {
    onDays?.(Object.fromEntries(workDays.map((workDay) => [workDay.id, workDay])), {});
    for (const action of [holidays, leave]) store.dispatch(action);
    store.dispatch({ type: 'COMPANY_REQUEST_SUCCESS', company: store.getState().company.data });
  });
}

const worked = { id: 'a', employeeID: 'olga', queryDate: '2024-03-05', duration: 2 * HOUR_MS } as WorkDay;
const [holidays, leave] = daysOffArrived(dateRange);

test.each([
  ['hours', 0],
  ['hours of the first week', 1],
  ['holidays', 2],
  ['leave', 3],
  ['wages and rules', 4],
])('pay day shows no sum before the %s of the period', (_, missing) => {
  const store = openPayDay();
  const onDays = vi.mocked(listenToWorkDaysRange).mock.lastCall?.[3];
  const parts = [
    () => onDays?.({ a: worked }, undefined),
    // Weekly overtime depends on the days before.
    () => onDays?.(undefined, {}),
    () => store.dispatch(holidays),
    () => store.dispatch(leave),
    () => store.dispatch({ type: 'COMPANY_REQUEST_SUCCESS', company: store.getState().company.data }),
  ];
  const last = parts.splice(missing, 1);
  act(() => parts.forEach((arrive) => void arrive()));
  expect(screen.queryByText('$40.00')).toBeNull();
  act(() => last.forEach((arrive) => void arrive()));
  expect(screen.getByText('$40.00')).toBeTruthy();
});

test.each([
  ['they stand as they were', worked.duration, 1],
  ['another admin has corrected and paid them meanwhile', 3 * HOUR_MS, 0],
])('who has been asked whether to mark hours unpaid does so where %s', async (_, duration, expected) => {
  const store = openPayDay();
  const paid = { ...worked, paid: '2024-03-16' };
  deliver(store, paid);
  fireEvent.click(screen.getByRole('button', { name: 'Paid' }));
  const yes = await screen.findByRole('button', { name: 'Yes' });
  deliver(store, { ...paid, duration });
  vi.mocked(payWorkDays).mockClear();
  fireEvent.click(yes);
  if (expected === 0) await screen.findByText(/changed meanwhile/);
  else await vi.waitFor(() => expect(payWorkDays).toHaveBeenCalled());
  expect(payWorkDays).toHaveBeenCalledTimes(expected);
});

test('who marks hours unpaid reads whose they are, what they come to, and on which days they were paid', async () => {
  deliver(openPayDay(), { ...worked, paid: '2024-03-16' }, { ...worked, id: 'b', paid: '2024-03-08' });
  fireEvent.click(screen.getByRole('button', { name: 'Paid' }));
  await screen.findByText(/^Olga, \$80\.00: marked paid on Mar 8, 2024; Mar 16, 2024\./);
});

const evening = '2024-03-05T17:00:00+00:00';
const night = { ...worked, timerStart: evening };

const foundRight = (confirmed: number, now: number): WorkDay => ({
  ...night,
  duration: now * HOUR_MS,
  editHistory: [{ employeeId: 'olga', timestamp: 1, deviceInfo: null, confirmed: confirmed * HOUR_MS }],
});

test.each([
  ['typed as they are', [{ ...worked, duration: 40 * HOUR_MS }], undefined],
  ['clocked on a long day', [{ ...night, duration: 13 * HOUR_MS }], undefined],
  ['of a clock that was forgotten', [{ ...night, duration: 23 * HOUR_MS }], /^Mar 5, 2024 \(23h\)/],
  ['that somebody has found right', [foundRight(14, 14)], undefined],
  ['that have become more since somebody found them right', [foundRight(14, 15)], /^Mar 5, 2024 \(15h\)/],
  [
    'of one that is split at midnight, where its other half belongs to the next period',
    [{ ...night, duration: 7 * HOUR_MS, overnightStartTime: evening, overnightEndTime: '2024-03-06T08:00:00+00:00' }],
    /^Mar 5, 2024 \(15h\)/,
  ],
])('hours %s are paid, if need be after a question', async (_, workDays, question) => {
  deliver(openPayDay(), ...workDays);
  vi.mocked(payWorkDays).mockClear();
  onMark.mockClear();
  fireEvent.click(screen.getByRole('button', { name: 'Mark Paid' }));
  // The screen stays on the period that is being paid.
  expect(onMark).toHaveBeenCalled();
  if (question) {
    await screen.findByText(question);
    expect(payWorkDays).not.toHaveBeenCalled();
    vi.mocked(payWorkDays).mockReturnValueOnce(() => Promise.reject(new Error('offline')));
    fireEvent.click(screen.getByRole('button', { name: 'Yes' }));
    fireEvent.click(await screen.findByRole('button', { name: 'OK' }));
    // The next try asks nothing again.
    vi.mocked(payWorkDays).mockClear();
    fireEvent.click(screen.getByRole('button', { name: 'Mark Paid' }));
  }
  await vi.waitFor(() => expect(payWorkDays).toHaveBeenCalledTimes(1));
});
