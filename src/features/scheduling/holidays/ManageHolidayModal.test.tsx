import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { ToastContext } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import type { Holiday } from '@/domain/records/holiday';
import { saveOnline } from '@/services/server/saveOnline';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { rememberHoliday } from './lastHoliday';
import { ManageHolidayModal } from './ManageHolidayModal';

vi.mock('@/services/server/saveOnline');

const ann = { id: 'ann', email: 'ann@people.test', emailVerified: true };
const date = '2024-12-25';
const christmas: Holiday = { date, title: 'Christmas', percentIncrease: 1.5 };
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));

function open(owner = 'ann', holiday: Holiday | null = christmas) {
  const [close, alert, toast, store] = [vi.fn(), vi.fn(), { show: vi.fn() }, createStore()];
  store.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin: 'acme', owner, name: 'Acme' } });
  store.dispatch({ type: ActionTypes.LOGIN_REQUEST_SUCCESS, activeUser: ann });
  if (holiday) store.dispatch({ type: ActionTypes.CREATE_HOLIDAY_SUCCESS, holiday });
  const sheet = (visible: boolean, day = date) => (
    <Provider store={store}>
      <ToastContext value={toast}>
        <AlertContext value={{ alert }}>
          <ManageHolidayModal
            {...{ visible, date: day }}
            onRequestClose={close}
            onHolidayCreated={close}
            onHolidayDeleted={close}
          />
        </AlertContext>
      </ToastContext>
    </Provider>
  );
  const { rerender } = renderInScreen(sheet(true));
  return {
    close,
    alert,
    toast,
    store,
    /** The planner under the sheet goes on to the new day. */
    passMidnight: () => rerender(sheet(true, '2024-12-26')),
    reopen() {
      rerender(sheet(false));
      rerender(sheet(true));
    },
  };
}

test.each([
  ['Save', 'Failed to create your holiday. Please try again.'],
  ['Delete', 'Failed to remove your holiday. Please try again.'],
])('after a failed "%s" the holiday stays open and says why, and the next try closes it', async (button, text) => {
  const { close, toast } = open();
  vi.mocked(saveOnline).mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(undefined);
  await press(button);
  expect(toast.show.mock.calls).toEqual([[text]]);
  expect(close).not.toHaveBeenCalled();
  await press(button);
  expect(close).toHaveBeenCalledTimes(1);
});

test.each([
  ['nobody', false, 0],
  ['somebody else', true, 1],
])('a saved holiday closes, and says so when %s has saved it meanwhile', async (_, isShared, notices) => {
  const { alert, close } = open();
  vi.mocked(saveOnline).mockResolvedValueOnce(isShared);
  await press('Save');
  expect(close).toHaveBeenCalledTimes(1);
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(alert).toHaveBeenCalledTimes(notices);
});

test('a late answer leaves the holiday open that was opened anew meanwhile', async () => {
  const { close, reopen } = open();
  let answer = () => {};
  vi.mocked(saveOnline).mockReturnValueOnce(new Promise<void>((resolve) => (answer = resolve)));
  await press('Save');
  reopen();
  await act(async () => answer());
  expect(close).not.toHaveBeenCalled();
});

test.each([
  ['ann', 1],
  ['bob', 0],
])('what the holiday pays shows to those who see wages: %s', (owner, shown) => {
  open(owner);
  expect(screen.queryAllByRole('button', { name: 'Select employees' })).toHaveLength(shown);
});

test.each([
  ['ann', ['zoe'], 1],
  ['bob', ['zoe'], 0],
  ['bob', [], 1],
])('%s may delete a holiday that pays %j', (owner, paid, shown) => {
  open(owner, { ...christmas, statPay: paid.map((employeeId) => ({ employeeId, hours: '8' })) });
  expect(screen.queryAllByRole('button', { name: 'Delete' })).toHaveLength(shown);
});

test('a holiday that was paid is not deleted without a question', async () => {
  const { close } = open('ann', { ...christmas, paid: { zoe: '2024-12-31' } });
  await press('Delete');
  expect(close).not.toHaveBeenCalled();
});

test.each([
  ['Save', 'createSuccess'],
  ['Delete', 'deleteSuccess'],
] as const)('after midnight "%s" still means the day that the holiday was opened for', async (button, outcome) => {
  const { store, passMidnight } = open();
  vi.mocked(saveOnline).mockResolvedValueOnce(undefined);
  passMidnight();
  await press(button);
  expect(store.getState().holidays[outcome]).toMatchObject(christmas);
});

test('what a new holiday has filled in does not replace the one that somebody else has made meanwhile', async () => {
  rememberHoliday({ ...christmas, percentIncrease: 3 });
  const { store } = open('ann', null);
  const field = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name });
  await waitFor(() => expect(field('Wage increase').value).toBe('3'));
  fireEvent.change(field('Holiday name'), { target: { value: 'Xmas' } });
  store.dispatch({ type: ActionTypes.CREATE_HOLIDAY_SUCCESS, holiday: { ...christmas, percentIncrease: 2 } });
  await press('Save');
  expect(store.getState().holidays.createSuccess).toMatchObject({ title: 'Xmas', percentIncrease: 2 });
});
