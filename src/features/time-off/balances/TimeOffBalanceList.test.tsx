import { act, fireEvent, screen } from '@testing-library/react';
import { makeMutable } from 'react-native-reanimated';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { DAY_MS } from '@/domain/dates/dates';
import type { TimeOffBalance, TimeOffPolicy } from '@/domain/records/timeOff';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { updateBalances } from '../operations/balances';
import { generateDefaultTimeOffPolicyState, stateToTimeOffPolicy } from '../policies/policyForm';
import { TimeOffBalanceList } from './TimeOffBalanceList';

vi.mock('../operations/balances');

const makePolicy = (id: string): [string, TimeOffPolicy] => [
  id,
  { ...stateToTimeOffPolicy(generateDefaultTimeOffPolicyState()), id, name: id },
];

function renderList(store: ReturnType<typeof createStore>) {
  renderInScreen(
    <Provider store={store}>
      <TimeOffBalanceList scrollY={makeMutable(0)} viewBalanceHistory={vi.fn()} />
    </Provider>,
  );
}

test('an adjustment is for the policy and the people that it was opened for, whatever changes meanwhile', async () => {
  const store = createStore(seenBy('olga'));
  const load = (...ids: string[]) =>
    act(() => void store.dispatch({ type: 'TIME_OFF_POLICIES_LOADED', policies: ids.map(makePolicy) }));
  const tick = (name: RegExp) => fireEvent.click(screen.getByRole('checkbox', { name, hidden: true }));
  load('Vacation');
  renderList(store);
  // Until the balances have come, everybody would seem to have all their leave left.
  const amounts = () => screen.queryAllByRole('checkbox', { name: /^(Ann|Zoe).*\d/ }).length;
  expect(amounts()).toBe(0);
  act(() => void store.dispatch({ type: 'TIME_OFF_BALANCES_LOADED', balances: [] }));
  expect(amounts()).toBe(2);

  tick(/^Zoe/);
  fireEvent.click(screen.getByRole('button', { name: 'Adjust days' }));
  load('Sick days', 'Vacation');
  fireEvent.click(screen.getByRole('button', { name: 'Confirm' }));
  tick(/^Ann/);
  await act(async () => {});
  expect(vi.mocked(updateBalances).mock.calls[0]?.slice(1, 3)).toEqual([['zoe'], 'Vacation']);
  expect(screen.getAllByRole('checkbox', { checked: true, hidden: true })).toHaveLength(1);
});

test('the list keeps its policy when another is added, and its ticks only for that one', () => {
  const store = createStore(seenBy('olga'));
  const load = (...ids: string[]) =>
    act(() => void store.dispatch({ type: 'TIME_OFF_POLICIES_LOADED', policies: ids.map(makePolicy) }));
  const ticks = () => screen.queryAllByRole('checkbox', { checked: true }).length;
  renderList(store);
  load('Vacation');
  fireEvent.click(screen.getByRole('checkbox', { name: /^Zoe/ }));
  load('Bereavement', 'Vacation');
  screen.getByText('Vacation');
  expect(ticks()).toBe(1);
  load('Bereavement');
  screen.getByText('Bereavement');
  expect(ticks()).toBe(0);
});

test('a list that is open at New Year goes on to the new one, into which adjustments are booked', () => {
  vi.useFakeTimers({ now: Date.parse('2024-12-31T12:00:00Z') });
  const store = createStore(seenBy('olga'));
  store.dispatch({ type: 'TIME_OFF_POLICIES_LOADED', policies: [makePolicy('Vacation')] });
  renderList(store);
  screen.getByRole('button', { name: '2024' });
  act(() => void vi.advanceTimersByTime(DAY_MS));
  screen.getByRole('button', { name: '2025' });
  vi.useRealTimers();
});

test('a year that is over shows what was left at its end', () => {
  vi.useFakeTimers({ now: Date.parse('2025-01-05T12:00:00Z') });
  const [id, policy] = makePolicy('Vacation');
  const monthly: TimeOffPolicy = { ...policy, balance: 24, accrues: 'monthly', dateCreated: '2020-01-01' };
  const balances: [string, TimeOffBalance][] = [['zoe', { [id]: { used: { '2024-07-01': -10 } } }]];
  const store = createStore(seenBy('olga'));
  store.dispatch({ type: 'TIME_OFF_POLICIES_LOADED', policies: [[id, monthly]] });
  store.dispatch({ type: 'TIME_OFF_BALANCES_LOADED', balances });
  renderList(store);
  screen.getByRole('checkbox', { name: /^Zoe.*2$/ });
  fireEvent.click(screen.getByRole('button', { name: '2025' }));
  fireEvent.click(screen.getByRole('button', { name: 'Prev' }));
  fireEvent.click(screen.getByRole('button', { name: 'Confirm' }));
  screen.getByRole('checkbox', { name: /^Zoe.*14$/, hidden: true });
  vi.useRealTimers();
});
