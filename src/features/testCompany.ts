import { httpsCallable } from 'firebase/functions';
import { vi } from 'vitest';
import type { Company } from '@/domain/records/company';
import { acceptCompanyInviteLink, addCompany, signUp } from '@/features/account';
import { ActionTypes } from '@/store/actionTypes';
import type { AppStore } from '@/store/createStore';
import type { Client } from '../../backend/embeddedFirebase/suite/types';

// What the tests of the features begin with. Ann uses the app; others use the plain SDK.

export const soon = (check: () => void | Promise<void>) => vi.waitFor(check, { timeout: 5000, interval: 20 });

/** Signs Ann up and enters a company of her own. Its PIN is her id. */
export async function enterOwnCompany({ dispatch, getState }: Pick<AppStore, 'dispatch' | 'getState'>) {
  await dispatch(signUp('ann@people.test', 'correct horse'));
  const pin = getState().activeUser.data.id ?? '';
  const company: Company = { pin, owner: pin, name: 'Acme' };
  await dispatch(addCompany(company));
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  return company;
}

/** Creates a company of Bob's, which Ann joins as an employee. */
export async function joinCompanyOf(bob: Client): Promise<Company> {
  const company: Company = { pin: bob.uid, owner: bob.uid, name: 'Bob & Co' };
  await httpsCallable(bob.functions, 'addCompany')(company);
  const createLink = httpsCallable<string, { uid: string }>(bob.functions, 'createCompanyInviteLink');
  await acceptCompanyInviteLink({ linkId: (await createLink(bob.uid)).data.uid, name: 'Ann' });
  return company;
}
