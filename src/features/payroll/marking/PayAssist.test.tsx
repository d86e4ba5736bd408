import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react';
import { makeMutable } from 'react-native-reanimated';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import { payWorkDays } from '@/features/workdays';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { PayAssistContainer } from './PayAssist';

vi.mock('@/features/workdays', () => ({ payWorkDays: vi.fn() }));

test('the bar waits for the payment that it began, for no other, and tells when it fails', async () => {
  const store = createStore(seenBy('olga', { ownerWage: '20' }));
  const range = { userId: 'olga', dateRange: { start: '2024-03-01', end: '2024-03-15' } };
  renderInScreen(
    <Provider store={store}>
      <NavigationContext value={{} as never}>
        <AlertProvider>
          <PayAssistContainer
            {...range}
            scrollTrans={makeMutable(1)}
            onEditUser={vi.fn()}
            openWorkDayTotals={vi.fn()}
          />
        </AlertProvider>
      </NavigationContext>
    </Provider>,
  );
  const button = screen.getByRole('button', { name: 'Mark Paid' });
  const isBusy = () => screen.queryByRole('button', { name: 'Mark Paid', busy: true }) !== null;
  act(() => void store.dispatch({ type: 'PAY_WORK_DAYS_REQUEST', userId: 'ann', workDays: {} }));
  expect(isBusy()).toBe(false);

  vi.mocked(payWorkDays).mockReturnValue(() => Promise.reject(new Error('offline')));
  fireEvent.click(button);
  expect(isBusy()).toBe(true);
  await screen.findByText('Network Error');
  expect(isBusy()).toBe(false);
});
