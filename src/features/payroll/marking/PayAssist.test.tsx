import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen, waitForElementToBeRemoved } from '@testing-library/react';
import { makeMutable } from 'react-native-reanimated';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import { formatDateRange } from '@/domain/utils/format';
import { payWorkDays } from '@/features/workdays';
import type { AppAction } from '@/store/actions';
import { createStore } from '@/store/createStore';
import { daysOffArrived, seenBy } from '@/store/selectors/seenBy';
import { PayAssistContainer } from './PayAssist';

vi.mock('@/features/workdays', () => ({ payWorkDays: vi.fn() }));

test('the bar shows no sum before all of it has arrived, and waits for its own payment, not for others', async () => {
  const store = createStore(seenBy('olga', { ownerWage: '20' }));
  const dateRange = { start: '2024-03-01', end: '2024-03-15' };
  renderInScreen(
    <Provider store={store}>
      <AlertProvider>
        <NavigationContext value={{} as never}>
          <PayAssistContainer
            userId="olga"
            dateRange={dateRange}
            scrollTrans={makeMutable(1)}
            onEditUser={vi.fn()}
            openWorkDayTotals={vi.fn()}
          />
        </NavigationContext>
      </AlertProvider>
    </Provider>,
  );
  const known = { userId: 'olga', formattedDateRange: formatDateRange(dateRange), extrapolatedDateRange: dateRange };
  const arrive = (action: AppAction) => {
    expect(screen.queryByRole('button', { name: 'Mark Paid' })).toBeNull();
    expect(screen.queryByText('$0.00')).toBeNull();
    act(() => void store.dispatch(action));
  };
  arrive({ type: 'WORK_DAYS_EMPLOYEE_REQUEST_SUCCESS', ...known, dateRange, cache: [] });
  daysOffArrived(dateRange, 'olga').forEach(arrive);
  expect(screen.getByText('$0.00')).toBeTruthy();

  const button = screen.getByRole('button', { name: 'Mark Paid' });
  const isBusy = () => screen.queryByRole('button', { name: 'Mark Paid', busy: true }) !== null;
  act(() => void store.dispatch({ type: 'PAY_WORK_DAYS_REQUEST', userId: 'ann', workDays: {} }));
  expect(isBusy()).toBe(false);

  // What the next alert says would stand in this one while it fades out, before the button takes a press again.
  const close = async () => {
    fireEvent.click(screen.getByRole('button', { name: 'OK' }));
    await waitForElementToBeRemoved(() => screen.queryByRole('alertdialog'));
  };
  vi.mocked(payWorkDays).mockReturnValue(async () => ({
    changed: [{ id: 'a', queryDate: '2024-03-05' }],
    wasPaid: true,
  }));
  fireEvent.click(button);
  await screen.findByText(/not marked paid: Mar 5, 2024.*sent only once/s);
  await close();

  vi.mocked(payWorkDays).mockReturnValue(() => Promise.reject(new Error('offline')));
  fireEvent.click(button);
  expect(isBusy()).toBe(true);
  await screen.findByText(/Please try again/);
  expect(isBusy()).toBe(false);
  await close();

  // It may have arrived, and a second press would take it back.
  vi.mocked(payWorkDays).mockReturnValue(() => Promise.reject(new Error('timeout')));
  fireEvent.click(button);
  await screen.findByText(/Check whether it shows as paid/);
});
