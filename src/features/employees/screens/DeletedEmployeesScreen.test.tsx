import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { getOwed, hasWorked, type Owed } from '../operations/owed';
import { DeletedEmployeesScreen } from './DeletedEmployeesScreen';

vi.mock('../operations/owed', () => ({ getOwed: vi.fn(), hasWorked: vi.fn() }));

const data = { ann: { id: 'ann', name: 'Ann', deleted: true }, ben: { id: 'ben', name: 'Ben', deleted: true } };

const question = 'Do you want to permanently delete this employee?';
const settled = async () => ({ duration: 0, hasHolidayPay: false });
const fail = () => Promise.reject(new Error('timeout'));

test.each<[string, () => Promise<Owed>, () => Promise<boolean>, boolean, string[]]>([
  ['for one person at a time', settled, async () => false, true, [question]],
  [
    'with a warning when all hours are paid',
    settled,
    async () => true,
    true,
    [`${question}\n\nTheir hours will no longer show in reports, even those marked paid.`],
  ],
  ['also when the hours are not known', fail, fail, true, [question]],
  ['only while the screen is open', settled, async () => false, false, []],
])('the question before a deletion comes %s', async (_case, count, findWork, isFocused, questions) => {
  vi.mocked(getOwed).mockReturnValue(count);
  vi.mocked(hasWorked).mockReturnValue(findWork);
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
