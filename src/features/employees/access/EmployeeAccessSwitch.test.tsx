import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { updateCompany } from '@/features/account';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { EmployeeAccessSwitch } from './EmployeeAccessSwitch';

vi.mock('@/features/account', () => ({ updateCompany: vi.fn() }));

test('the switch moves before the answer, and back when it is refused', async () => {
  let refuse = (_error: Error) => {};
  vi.mocked(updateCompany).mockReturnValue(() => new Promise((_, reject) => (refuse = reject)));
  const alert = vi.fn();
  renderInScreen(
    <Provider store={createStore(seenBy('ann', { employeeAccess: { clients: 'none' } }))}>
      <AlertContext value={{ alert }}>
        <EmployeeAccessSwitch area="clients" title="Clients" />
      </AlertContext>
    </Provider>,
  );
  const isOn = () => screen.getByRole('switch').getAttribute('aria-checked') === 'true';
  fireEvent.click(screen.getByRole('switch'));
  expect(isOn()).toBe(true);
  await act(async () => refuse(new Error('offline')));
  expect(isOn()).toBe(false);
  expect(alert).toHaveBeenCalled();
});
