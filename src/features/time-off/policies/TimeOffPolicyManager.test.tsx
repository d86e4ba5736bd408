import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { renderInScreen } from '@/components/renderInScreen';
import type { TimeOffPolicyBalance } from '@/domain/records/timeOff';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { saveTimeOffPolicy } from '../operations/policies';
import { generateDefaultTimeOffPolicyState, stateToTimeOffPolicy } from './policyForm';
import { TimeOffPolicyManagerModal } from './TimeOffPolicyManager';

vi.mock('../operations/policies', () => ({ saveTimeOffPolicy: vi.fn(() => async () => {}) }));

test('a policy in days becomes one in hours only while nobody has taken or been given any', async () => {
  const store = createStore(seenBy('olga'));
  const policy = { ...stateToTimeOffPolicy(generateDefaultTimeOffPolicyState()), id: 'leave', name: 'Leave' };
  const load = (leave: TimeOffPolicyBalance) =>
    act(() => void store.dispatch({ type: 'TIME_OFF_BALANCES_LOADED', balances: [['ann', { leave }]] }));
  const chooseHours = () => {
    const hours = screen.getByRole('radio', { name: 'Hours' });
    fireEvent.click(hours);
    return hours.getAttribute('aria-checked') === 'true';
  };
  renderInScreen(
    <Provider store={store}>
      <AlertProvider>
        <TimeOffPolicyManagerModal visible policy={policy} onRequestClose={vi.fn()} />
      </AlertProvider>
    </Provider>,
  );
  expect(chooseHours()).toBe(false);
  load({ granted: { '2024-03-04': 2 } });
  expect(chooseHours()).toBe(false);
  // Denied or deleted since.
  load({ used: { '2024-03-04': 0 } });
  expect(chooseHours()).toBe(true);
  load({ used: { '2024-03-04': -2 } });
  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  await act(async () => {});
  expect(saveTimeOffPolicy).toHaveBeenCalledWith(policy, policy);
});
