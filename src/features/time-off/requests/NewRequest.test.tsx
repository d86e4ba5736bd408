import { act, screen } from '@testing-library/react';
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

test('a request can be submitted once the balance and the other leave of its days have arrived', () => {
  const store = createStore(seenBy('olga'));
  const policy = {
    ...generateDefaultTimeOffPolicyState(),
    id: 'leave',
    timeUnit: 'days',
    dateCreated: '2024-01-01',
    balance: 10,
  } as const;
  store.dispatch({ type: 'TIME_OFF_POLICIES_LOADED', policies: [['leave', policy]] });
  const days = { startDate: '2024-03-04', endDate: '2024-03-05' };
  const form = { ...generateDefaultTimeOffRequestState('ann'), ...days, policy: 'leave' };
  renderInScreen(
    <Provider store={store}>
      <AlertProvider>
        <NewRequest
          form={form}
          change={vi.fn()}
          viewer={{ id: 'olga', isAdmin: true }}
          isSending={false}
          onSubmit={vi.fn()}
        />
      </AlertProvider>
    </Provider>,
  );
  const isReady = () => screen.getByRole('button', { name: 'Submit' }).getAttribute('aria-disabled') !== 'true';
  const range = { start: days.startDate, end: days.endDate, records: 'leave', userId: 'ann' } as const;
  const arrivals: AppAction[] = [
    { type: 'TIME_OFF_BALANCES_LOADED', balances: [] },
    { type: 'RANGE_ARRIVED', range },
  ];
  for (const arrival of arrivals) {
    expect(isReady()).toBe(false);
    act(() => void store.dispatch(arrival));
  }
  expect(isReady()).toBe(true);
  act(() => void store.dispatch({ type: 'RANGE_FAILED', range, error: 'timeout' }));
  expect([isReady(), screen.queryByRole('alert')?.textContent]).toEqual([false, 'Failed to load. Please refresh.']);
});
