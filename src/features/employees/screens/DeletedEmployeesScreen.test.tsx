import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { getOwed, type Owed } from '../operations/owed';
import { DeletedEmployeesScreen } from './DeletedEmployeesScreen';

vi.mock('../operations/owed', () => ({ getOwed: vi.fn() }));

const data = { ann: { id: 'ann', name: 'Ann', deleted: true }, ben: { id: 'ben', name: 'Ben', deleted: true } };

test.each<[string, () => Promise<Owed>, boolean, string[]]>([
  [
    'for one person at a time',
    async () => ({ duration: 0, hasHolidayPay: false }),
    true,
    ['Do you want to permanently delete this employee?'],
  ],
  [
    'also when the unpaid hours are not known',
    () => Promise.reject(new Error('timeout')),
    true,
    ['Do you want to permanently delete this employee?'],
  ],
  ['only while the screen is open', async () => ({ duration: 0, hasHolidayPay: false }), false, []],
])('the question before a deletion comes %s', async (_case, count, isFocused, questions) => {
  vi.mocked(getOwed).mockReturnValue(count);
  const alert = vi.fn();
  renderInScreen(
    <Provider store={createStore(seenBy('olga', {}, { employees: { ...initial.employees, data } }))}>
      <AlertContext value={{ alert }}>
        <NavigationContext value={{ isFocused: () => isFocused } as never}>
          <DeletedEmployeesScreen />
        </NavigationContext>
      </AlertContext>
    </Provider>,
  );
  await act(async () => screen.getAllByRole('button', { name: 'Delete' }).forEach((bin) => fireEvent.click(bin)));
  expect(alert.mock.calls.map(([, message]) => message)).toEqual(questions);
});
