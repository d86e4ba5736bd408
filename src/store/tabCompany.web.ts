import { ActionTypes } from './actionTypes';
import { clearCompanyRecords } from './companySwitch';
import type { AppStore } from './createStore';

const KEY = 'company';

/**
 * The stored state is that of the tab which wrote last, perhaps in another company. To be called once it is back: a reloaded tab
 * goes on in its own one.
 */
export function keepTabCompany(store: AppStore): void {
  const readActive = () => store.getState().usersCompanies.activeCompanyPin;
  const { data } = store.getState().usersCompanies;
  let kept = read();
  if (kept && kept !== readActive() && Object.hasOwn(data, kept)) {
    store.dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: kept });
    store.dispatch(clearCompanyRecords());
  }
  const follow = () => {
    const active = readActive();
    if (active === kept) return;
    kept = active;
    write(active);
  };
  follow();
  store.subscribe(follow);
}

function read(): string | null {
  try {
    return sessionStorage.getItem(KEY);
  } catch {
    return null;
  }
}

function write(pin: string | null): void {
  try {
    if (pin) sessionStorage.setItem(KEY, pin);
    else sessionStorage.removeItem(KEY);
  } catch {
    // Then the tab opens the company that was chosen last.
  }
}
