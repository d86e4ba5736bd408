import { createSelector } from 'reselect';
import { FirebaseAuthStates } from '@/domain/constants';
import { checkForIsAdmin } from '@/domain/company/people';
import type { Company } from '@/domain/records/company';
import type { ActiveUser } from '@/domain/records/people';
import {
  getActiveCompanyPin,
  getActiveUser,
  getCompany,
  getCompanyInvitesLoaded,
  getFirebaseAuth,
  getUsersCompaniesLoaded,
} from './getters';

/** The group of screens that can be reached; undefined until it is known whether somebody is signed in. */
export type NavigationStack = 'auth' | 'load' | 'registration' | 'admin' | 'employee' | undefined;

export function determineRouteFromState(
  firebaseAuth: FirebaseAuthStates | null,
  company: Company,
  activeCompanyPin: string | null,
  invitesLoaded: boolean,
  companiesLoaded: boolean,
  activeUser: Pick<ActiveUser, 'id'>,
): NavigationStack {
  if (firebaseAuth === FirebaseAuthStates.INACTIVE) return 'auth';
  if (firebaseAuth !== FirebaseAuthStates.ACTIVE) return undefined;
  const isSwitching = (activeCompanyPin || '') !== (company.pin || '');
  if (!invitesLoaded || !companiesLoaded || isSwitching) return 'load';
  if (!company.pin) return 'registration';
  return checkForIsAdmin(company, activeUser.id) ? 'admin' : 'employee';
}

export const selectNavigationStack = createSelector(
  [getFirebaseAuth, getCompany, getActiveCompanyPin, getCompanyInvitesLoaded, getUsersCompaniesLoaded, getActiveUser],
  determineRouteFromState,
);
