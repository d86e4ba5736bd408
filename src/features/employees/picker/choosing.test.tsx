import { act, fireEvent, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { ToastContext } from '@/components/feedback/toast';
import { renderInScreen } from '@/components/renderInScreen';
import { createStore } from '@/store/createStore';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { EmployeeModal } from '../avatars/EmployeeModal';
import { EmployeeSelect } from './EmployeeSelect';

const roles = { ...initial.roles, data: { boss: { id: 'boss', title: 'Boss' } } };
const sheet = { visible: true, onRequestClose() {} };

function show(content: ReactNode, userId = 'ann') {
  const store = createStore(seenBy(userId, { roleId: 'boss' }, { roles }));
  const { rerender } = renderInScreen(<Provider store={store}>{content}</Provider>);
  return (next: ReactNode) => rerender(<Provider store={store}>{next}</Provider>);
}

const rows = (checked?: boolean) =>
  screen.queryAllByRole('checkbox', { checked }).map((row) => row.getAttribute('aria-label'));
const tick = (name: string) => fireEvent.click(screen.getByRole('checkbox', { name }));
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

test('a controlled picker hands every press back and follows its caller', () => {
  const onSelect = vi.fn();
  const update = show(<EmployeeSelect {...sheet} showOwner selectedIds={['zoe']} onSelect={onSelect} />);
  expect(rows()).toEqual(['Ann', 'Olga', 'Zoe']);
  tick('Ann');
  expect(onSelect).toHaveBeenLastCalledWith(['zoe', 'ann'], 'ann');
  update(<EmployeeSelect {...sheet} showOwner selectedIds={['olga']} onSelect={onSelect} />);
  expect(rows(true)).toEqual(['Olga']);
  fireEvent.change(screen.getByLabelText('Search'), { target: { value: 'o' } });
  expect(rows()).toEqual(['Olga']);
});

test('whoever has left can be taken off, and "Select all" means the rows that are shown', () => {
  const onSelect = vi.fn();
  show(<EmployeeSelect {...sheet} showOwner initialIds={['joe', 'zoe']} onSelect={onSelect} />);
  expect(rows()).toEqual(['Ann', 'Joe', 'Olga', 'Zoe']);
  tick('Joe');
  expect([onSelect.mock.lastCall, rows()]).toEqual([
    [['zoe'], 'joe'],
    ['Ann', 'Joe', 'Olga', 'Zoe'],
  ]);
  press('View by role');
  press('Boss');
  press('Select all');
  expect(onSelect).toHaveBeenLastCalledWith(['zoe', 'olga']);
  press('Select all');
  expect(onSelect).toHaveBeenLastCalledWith(['zoe']);
});

test('whoever was deleted for good goes with the next press, once it is known who there is', () => {
  const store = createStore(seenBy('ann'));
  const onSelect = vi.fn();
  const picker = <EmployeeSelect {...sheet} initialIds={['gone', 'joe']} onSelect={onSelect} />;
  renderInScreen(<Provider store={store}>{picker}</Provider>);
  tick('Zoe');
  expect(onSelect).toHaveBeenLastCalledWith(['gone', 'joe', 'zoe'], 'zoe');
  const { data: company } = store.getState().company;
  act(() => void store.dispatch({ type: 'COMPANY_REQUEST_SUCCESS', company }));
  tick('Zoe');
  expect(onSelect).toHaveBeenLastCalledWith(['joe'], 'zoe');
});

test('with the confirm step it opens unticked, and everybody can be chosen again', () => {
  const onSelect = vi.fn();
  show(<EmployeeSelect {...sheet} withConfirmButton selectedIds={['ann', 'zoe']} onSelect={onSelect} />);
  expect(rows(true)).toEqual([]);
  press('Select all');
  expect(onSelect).not.toHaveBeenCalled();
  press('Confirm');
  expect(onSelect.mock.calls).toEqual([[['ann', 'zoe']]]);
});

test('an employee filters by role, but is offered no change of the roles', () => {
  const onSelect = vi.fn();
  show(<EmployeeSelect {...sheet} showOwner onSelect={onSelect} />, 'zoe');
  press('View by role');
  expect([screen.queryByText('Edit'), screen.queryByLabelText('Add a role')]).toEqual([null, null]);
  press('Boss');
  press('Select all');
  expect(onSelect.mock.calls).toEqual([[['olga']]]);
});

test('an edited member list keeps what others changed meanwhile, and the editor', () => {
  const onUpdated = vi.fn(async () => {});
  const list = (ids: string[]) => (
    <EmployeeModal {...sheet} showEditButton userIds={ids} onUserIdsUpdated={onUpdated} />
  );
  const update = show(list(['ann', 'joe']));
  press('Edit');
  expect(rows()).toEqual(['Joe', 'Olga', 'Zoe']);
  tick('Joe');
  update(list(['ann', 'joe', 'zoe']));
  press('Save');
  expect(onUpdated.mock.calls).toEqual([[['ann', 'zoe']]]);
});

test('a saved choice stands until the list has it, and then leaves colleagues the next word', async () => {
  const onUpdated = vi.fn(async () => {});
  const list = (ids: string[]) => (
    <EmployeeModal {...sheet} showEditButton userIds={ids} onUserIdsUpdated={onUpdated} />
  );
  const update = show(list(['ann', 'joe']));
  press('Edit');
  tick('Joe');
  await act(async () => press('Save'));
  update(list(['ann', 'joe', 'olga']));
  press('Edit');
  expect(rows(true)).toEqual(['Olga']);
  update(list(['ann', 'olga']));
  update(list(['ann', 'olga', 'joe']));
  tick('Zoe');
  await act(async () => press('Save'));
  expect(onUpdated).toHaveBeenLastCalledWith(['ann', 'olga', 'joe', 'zoe']);
});

test('a member list that could not be stored goes back to the old one', async () => {
  const toast = { show: vi.fn() };
  const refuse = async () => Promise.reject(new Error('offline'));
  show(
    <ToastContext value={toast}>
      <EmployeeModal {...sheet} showEditButton userIds={['joe']} onUserIdsUpdated={refuse} />
    </ToastContext>,
  );
  press('Edit');
  tick('Zoe');
  await act(async () => press('Save'));
  expect(toast.show.mock.calls).toEqual([['Network error. Please try again']]);
  press('Edit');
  expect(rows(true)).toEqual(['Joe']);
});
