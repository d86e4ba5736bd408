/*
 * Checks that the access switch moves at once, returns when saving fails, and copes with a second
 * press during the first save. The update action is replaced by one whose promises the tests
 * settle by hand, so they decide when an answer arrives.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { updateCompany } from '@/features/account';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { EmployeeAccessSwitch } from './EmployeeAccessSwitch';

// Vitest moves this call above the imports, so the switch gets the replaced updateCompany as well.
vi.mock('@/features/account', () => ({ updateCompany: vi.fn() }));

/**
 * Starts with the clients area closed, so the switch is off. The alert is a mock, which lets a
 * test see that a failure was reported.
 */
function renderSwitch() {
  const alert = vi.fn();
  renderInScreen(
    <Provider store={createStore(seenBy('ann', { employeeAccess: { clients: 'none' } }))}>
      <AlertContext value={{ alert }}>
        <EmployeeAccessSwitch area="clients" title="Clients" />
      </AlertContext>
    </Provider>,
  );
  const isOn = () => screen.getByRole('switch').getAttribute('aria-checked') === 'true';
  const press = () => fireEvent.click(screen.getByRole('switch'));
  return { alert, isOn, press };
}

test('the switch moves before the answer, and back when it is refused', async () => {
  // Holds a placeholder until the press dispatches the action; the promise then puts its own
  // reject here.
  let refuse = (_error: Error) => {};
  vi.mocked(updateCompany).mockReturnValue(() => new Promise((_, reject) => (refuse = reject)));
  const { alert, isOn, press } = renderSwitch();
  press();
  expect(isOn()).toBe(true);
  // The async act waits for the rejection to pass through the component, so its state has settled
  // before the next check.
  await act(async () => refuse(new Error('offline')));
  expect(isOn()).toBe(false);
  expect(alert).toHaveBeenCalled();
});

test('a second press while the first is being saved takes it back, also when the first has no answer', async () => {
  const answers: ((error: Error) => void)[] = [];
  // The calls of the test before are cleared, since all recorded calls are compared at the end.
  vi.mocked(updateCompany)
    .mockClear()
    .mockReturnValue(() => new Promise((_, reject) => answers.push(reject)));
  const { isOn, press } = renderSwitch();
  press();
  press();
  expect(isOn()).toBe(false);
  // Only the first save fails; the second stays open. The switch must keep showing the second
  // press and not fall back because of the first.
  await act(async () => answers[0]?.(new Error('timeout')));
  expect(isOn()).toBe(false);
  // The component passes a function for employeeAccess. Running it on an empty company shows what
  // each press would store.
  const stored = vi
    .mocked(updateCompany)
    .mock.calls.map(([{ employeeAccess }]) =>
      typeof employeeAccess === 'function' ? employeeAccess({} as never) : undefined,
    );
  expect(stored).toEqual([{ clients: 'edit' }, { clients: 'none' }]);
});
