/*
 * Renders the provider with the operations module mocked, so no database is involved. The test
 * plays the follower itself: it takes the callbacks handed to `followChecklist` and calls `onOpen`
 * by hand. One mounted tree then goes through three states: an admin alone, an admin with
 * employees, and a user without the admin right.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import { use } from 'react';
import { Text } from 'react-native';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { createStore } from '@/store/createStore';
import { employees, initial, seenBy } from '@/store/selectors/seenBy';
import { completeCompanyOnboardingStep, followChecklist } from '../operations/checklist';
import { CompanyOnboardingContext } from './CompanyOnboardingContext';
import { CompanyOnboardingProvider } from './CompanyOnboardingProvider';

/**
 * `vi.mock` is hoisted above this line, so its factory may read `stop` only inside a function that
 * runs later.
 */
const stop = vi.fn();
vi.mock('../operations/checklist', () => ({
  followChecklist: vi.fn(() => stop),
  completeCompanyOnboardingStep: vi.fn(),
}));

const State = () => <Text>{use(CompanyOnboardingContext).checklist ? 'open' : 'none'}</Text>;

/**
 * Each call builds a new store, while a rerender keeps the provider mounted, so its state and
 * effects carry over.
 */
const app = (userId: string, crew: typeof employees) => (
  <Provider store={createStore(seenBy(userId, {}, { employees: { ...initial.employees, data: crew } }))}>
    <CompanyOnboardingProvider>
      <State />
    </CompanyOnboardingProvider>
  </Provider>
);

test('the first employee who joins ticks the invitations, and the checklist goes with the admin right', async () => {
  const { rerender } = render(app('olga', {}));
  await waitFor(() => expect(followChecklist).toHaveBeenCalled(), { timeout: 30_000 });
  act(() => vi.mocked(followChecklist).mock.lastCall?.[1].onOpen({ 'create-company': { complete: true } }));
  screen.getByText('open');

  rerender(app('olga', employees));
  // The provider reaches its operations by a dynamic import, so the tick is recorded only once
  // that has settled.
  await act(vi.dynamicImportSettled);
  expect(vi.mocked(completeCompanyOnboardingStep).mock.calls).toEqual([['c', 'invite-employees']]);

  rerender(app('joe', employees));
  screen.getByText('none');
  await act(vi.dynamicImportSettled);
  // Losing the admin right stops the one follower and starts no second.
  expect([stop.mock.calls.length, vi.mocked(followChecklist).mock.calls.length]).toEqual([1, 1]);
});
