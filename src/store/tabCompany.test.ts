import { vi } from 'vitest';
import { ActionTypes } from './actionTypes';
import { createStore } from './createStore';
import { keepTabCompany } from './tabCompany.web';

test('a reloaded tab goes on in its company, although another one has entered the next', () => {
  const kept = new Map<string, string>();
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
    removeItem: (key: string) => kept.delete(key),
  });
  /** The stored state, which the tabs share. */
  const load = (companyPin: string) => {
    const store = createStore();
    const companies = Object.fromEntries(['roofs', 'walls'].map((pin) => [pin, { pin, owner: pin, name: pin }]));
    store.dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies });
    store.dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin });
    keepTabCompany(store);
    return store;
  };
  const active = ({ getState }: ReturnType<typeof load>) => getState().usersCompanies.activeCompanyPin;
  const tab = load('walls');
  tab.dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: 'roofs' });
  expect(active(load('walls'))).toBe('roofs');
  tab.dispatch({ type: ActionTypes.FIREBASE_AUTH_INACTIVE });
  expect(active(load('walls'))).toBe('walls');
  vi.unstubAllGlobals();
});
