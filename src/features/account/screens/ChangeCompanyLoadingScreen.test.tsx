import { act, fireEvent, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { beforeEach, vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import type { Company } from '@/domain/records/company';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { initial } from '@/store/selectors/seenBy';
import { listenToCompanyAccess } from '../listeners/companyAccess';
import { readCompany } from '../operations/company';
import { loadCompanyInvites } from '../operations/companyInvites';
import { ChangeCompanyLoadingScreen } from './ChangeCompanyLoadingScreen';

vi.mock('../operations/company', () => ({ readCompany: vi.fn() }));
vi.mock('../listeners/companyAccess', () => ({ listenToCompanyAccess: vi.fn(() => () => {}) }));
vi.mock('../operations/companyInvites', () => ({ loadCompanyInvites: vi.fn(() => async () => {}) }));

const acme: Company = { pin: 'acme', owner: 'ann', name: 'Acme' };
const bobs: Company = { pin: 'bobs', owner: 'bob', name: 'Bob & Co' };

beforeEach(() => void vi.mocked(readCompany).mockReset());

function open(activeCompanyPin: string | null, held: Company = initial.company.data) {
  const store = createStore({
    ...initial,
    company: { ...initial.company, data: held },
    usersCompanies: { ...initial.usersCompanies, activeCompanyPin, data: { acme } },
  });
  renderInScreen(
    <Provider store={store}>
      <ChangeCompanyLoadingScreen />
    </Provider>,
  );
  return store;
}
const pass = (time: number) => act(() => new Promise((resolve) => setTimeout(resolve, time)));

test('a company at hand is entered after a moment, without a read', async () => {
  const store = open('acme');
  await pass(300);
  expect(store.getState().company.data.pin).toBe('');
  await pass(150);
  expect(store.getState().company.data).toBe(acme);
  expect(readCompany).not.toHaveBeenCalled();
});

test.each<[string, () => Promise<Company | null>, Company['pin']]>([
  ['is entered', async () => bobs, 'bobs'],
  ['that is gone leaves none', async () => null, ''],
  ['that is closed to the person leaves none', () => Promise.reject(new Error('denied')), ''],
  ['without a pin leaves none', async () => ({ ...bobs, pin: '' }), ''],
])('a company from elsewhere %s', async (_case, read, pin) => {
  vi.mocked(readCompany).mockImplementation(read);
  const store = open('bobs', acme);
  await vi.waitFor(() => expect(store.getState().company.data.pin).toBe(pin), { timeout: 3000 });
  expect(store.getState().usersCompanies.activeCompanyPin).toBe(pin || null);
});

test('a company that has been entered keeps its records when the lists arrive late', async () => {
  const store = open('acme', acme);
  const clockedIn = { id: 'zoe', name: 'Zoe' };
  store.dispatch({ type: ActionTypes.EMPLOYEE_REQUEST_SUCCESS, employees: { zoe: clockedIn } });
  act(
    () =>
      void store.dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies: { acme: { ...acme, name: 'A' } } }),
  );
  await pass(450);
  expect(store.getState().employees.data).toEqual({ zoe: clockedIn });
});

test('one press loads again all that has failed', async () => {
  const store = open(null);
  expect(screen.queryByText('Retry')).toBeNull();
  act(() => {
    store.dispatch({ type: ActionTypes.USERS_COMPANIES_ERROR, error: 'offline' });
    store.dispatch({ type: ActionTypes.COMPANY_INVITES_FAILURE, error: 'offline' });
  });
  fireEvent.click(screen.getByText('Retry'));
  await vi.waitFor(() => expect(loadCompanyInvites).toHaveBeenCalledTimes(1));
  expect(listenToCompanyAccess).toHaveBeenCalledTimes(1);
});
