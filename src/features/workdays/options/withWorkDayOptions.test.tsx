import { fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import type { Employee } from '@/domain/records/people';
import type { WorkDay } from '@/domain/records/workDay';
import { readValue } from '@/services/firebase/database';
import { createStore } from '@/store/createStore';
import { withWorkDayOptions } from './withWorkDayOptions';
import type { WorkDayOptionsOpeners } from './workDayOptionsProps';

vi.mock('@/services/firebase/database', async (original) => ({
  ...(await original()),
  isConnected: async () => false,
  readValue: vi.fn(async () => null),
}));

const day: WorkDay = { id: 'day', employeeID: 'bob', date: '2024-03-05', queryDate: '2024-03-05', duration: 1 };
const running = { ...day, id: 'running', startDate: '2024-03-05T14:00:00+01:00' };

const List = withWorkDayOptions(({ days, openOptionsModal }: { days: WorkDay[] } & WorkDayOptionsOpeners) => (
  <button onClick={() => openOptionsModal(days[0] ?? day, days)}>row</button>
));

function openOptions(days: WorkDay[], wage: string, wages = true) {
  const ann = { id: 'ann', name: 'Ann', isAdmin: true, access: { wages } } satisfies Employee;
  const state = createStore().getState();
  const store = createStore({
    ...state,
    company: { ...state.company, data: { pin: 'boss', owner: 'boss', name: 'Roofs', adminIds: ['ann'] } },
    activeUser: { ...state.activeUser, data: { ...ann, email: null } },
    employees: { ...state.employees, data: { ann, bob: { id: 'bob', name: 'Bob', wage } } },
  });
  const alert = vi.fn();
  renderInScreen(
    <Provider store={store}>
      <AlertContext value={{ alert }}>
        <List showPaid onEdit={() => {}} onUserPress={() => {}} days={days} />
      </AlertContext>
    </Provider>,
  );
  fireEvent.click(screen.getByText('row'));
  return alert;
}

test.each([
  ['without a wage', [day], '0', /No Wage Entered/],
  ['while a timer runs', [day, running], '20', /Timer/i],
  ['without a connection', [day], '20', /Something went wrong/],
])('marking paid %s says why it does not', async (_, days, wage, title) => {
  const alert = openOptions(days, wage);
  fireEvent.click(await screen.findByText('Mark Day Paid'));
  await vi.waitUntil(() => alert.mock.lastCall, 20_000);
  expect(alert.mock.calls.map(([said]) => said)).toEqual([expect.stringMatching(title)]);
});

test('marking a day paid leaves the holidays and the leave of other days due', async () => {
  const pay = vi
    .spyOn(await import('../operations/payWorkDays'), 'payWorkDays')
    .mockReturnValue(async () => ({ changed: [], wasPaid: false }));
  openOptions([day], '20');
  fireEvent.click(await screen.findByText('Mark Day Paid'));
  await vi.waitFor(() => expect(pay).toHaveBeenCalledWith([day], 'bob', { start: day.date, end: day.date }, true));
  pay.mockRestore();
});

test('"Go to Employee" tells when they are gone, and nothing can be marked paid for them', async () => {
  const alert = openOptions([{ ...day, employeeID: 'gone' }], '20');
  const row = await screen.findByText('Go to Employee');
  expect(screen.queryByText('Mark Day Paid')).toBeNull();
  fireEvent.click(row);
  await vi.waitFor(() => expect(alert).toHaveBeenCalledWith('Employee', 'This person is no longer in the company'));
});

test.each([
  ['with its first half is edited there', { overnightEndId: 'day' }, /yesterday/],
  ['without its first half is edited itself', null, 'Edit Work Day'],
])('the second half of a night %s', async (_, first, name) => {
  vi.mocked(readValue).mockResolvedValueOnce(first);
  openOptions([{ ...day, overnightStartId: 'first' }], '20');
  const row = await screen.findByRole('menuitem', { name });
  expect(row.getAttribute('aria-disabled') === 'true').toBe(first !== null);
});

test('an admin who sees no wages is offered no pay mark', async () => {
  openOptions([day], '', false);
  await screen.findByText('Edit history');
  expect(screen.queryByText('Mark Day Paid')).toBeNull();
});

test('the history tells the oldest first, also where that has arrived last', async () => {
  const saved = (time: string) => ({
    employeeId: 'bob',
    timestamp: Date.parse(`2024-03-05T${time}:00Z`),
    deviceInfo: null,
  });
  openOptions([{ ...day, editHistory: [saved('08:00'), saved('17:30'), saved('16:00')] }], '20');
  fireEvent.click(await screen.findByText('Edit history'));
  const shown = await screen.findAllByText(/^March 5, 2024/);
  expect(shown.map(({ textContent }) => textContent?.slice(14))).toEqual(['8:00 AM', '4:00 PM', '5:30 PM']);
});
