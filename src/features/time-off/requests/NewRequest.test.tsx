import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import { generateDefaultTimeOffRequestState } from '@/domain/timeOff/requests';
import type { AppAction } from '@/store/actions';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { generateDefaultTimeOffPolicyState } from '../policies/policyForm';
import { NewRequest } from './NewRequest';

vi.mock('../listeners/TimeOffRequestDateRangeLoader', () => ({ TimeOffRequestDateRangeLoader: () => null }));

const days = { startDate: '2024-03-04', endDate: '2024-03-05' };
const range = { start: days.startDate, end: days.endDate, records: 'leave', userId: 'ann' } as const;
const balance: AppAction = { type: 'TIME_OFF_BALANCES_LOADED', balances: [] };
const otherLeave: AppAction = { type: 'RANGE_ARRIVED', range };

function openForm(change = vi.fn(), isLoaded = true) {
  const store = createStore(seenBy('olga'));
  const policy = {
    ...generateDefaultTimeOffPolicyState(),
    id: 'leave',
    timeUnit: 'days',
    dateCreated: '2024-01-01',
    balance: 10,
  } as const;
  if (isLoaded) store.dispatch({ type: 'TIME_OFF_POLICIES_LOADED', policies: [['leave', policy]] });
  const form = { ...generateDefaultTimeOffRequestState('ann'), ...days, policy: 'leave' };
  renderInScreen(
    <Provider store={store}>
      <AlertProvider>
        <NewRequest
          form={form}
          change={change}
          viewer={{ id: 'olga', isAdmin: true }}
          isSending={false}
          onSubmit={vi.fn()}
        />
      </AlertProvider>
    </Provider>,
  );
  return store;
}

test.each<[string, AppAction, AppAction]>([
  ['the balance', otherLeave, balance],
  ['the other leave of its days', balance, otherLeave],
])('a request is submitted only once %s has arrived too', (_, ...arrivals) => {
  const store = openForm();
  const isReady = () => screen.getByRole('button', { name: 'Submit' }).getAttribute('aria-disabled') !== 'true';
  for (const arrival of arrivals) {
    expect(isReady()).toBe(false);
    act(() => void store.dispatch(arrival));
  }
  expect(isReady()).toBe(true);
  act(() => void store.dispatch({ type: 'RANGE_FAILED', range, error: 'timeout' }));
  expect([isReady(), screen.queryByRole('alert')?.textContent]).toEqual([false, 'Failed to load. Please refresh.']);
});

test.each([true, false])('without a connection, whoever asks for leave reads so: rules known %s', (isLoaded) => {
  const store = openForm(vi.fn(), isLoaded);
  const isTold = () => screen.queryByText('No Internet Connection') !== null;
  expect(isTold()).toBe(false);
  act(() => void store.dispatch({ type: 'NETWORK_STATUS_CHANGE', connected: false }));
  expect(isTold()).toBe(true);
  expect(screen.queryByRole('progressbar')).toBeNull();
});

test('the end of a request is changed without its start', () => {
  const change = vi.fn();
  openForm(change);
  fireEvent.click(screen.getByRole('button', { name: /End Date/ }));
  fireEvent.click(screen.getByRole('button', { name: /March 8,/ }));
  fireEvent.click(screen.getByRole('button', { name: 'Confirm' }));
  expect(change).toHaveBeenCalledWith({ startDate: '2024-03-04', endDate: '2024-03-08' });
});

test('an admin can enter the last leave of somebody who was laid off', () => {
  const change = vi.fn();
  openForm(change);
  fireEvent.click(screen.getByRole('button', { name: /Requesting/ }));
  fireEvent.click(screen.getByRole('checkbox', { name: 'Joe' }));
  expect(change).toHaveBeenCalledWith({ submittedBy: 'joe' });
});
