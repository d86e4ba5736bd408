import { createSelector } from 'reselect';
import { hasAccess } from '@/domain/company/access';
import { Features } from '@/domain/constants';
import { checkForIsAdmin, checkForIsOwner } from '@/domain/company/people';
import type { Role } from '@/domain/records/people';
import { compareTexts } from '@/domain/utils/compareTexts';
import type { RootState } from '../rootReducer';
import { getActiveUser, getClients, getCompany, getRoles, getUsersCompanies } from './getters';
import { emptyArray } from './memoKeys';

// What the person who uses the app may do

/** The company alone decides, not the flag of the member's own record. */
export function isAdmin(state: RootState): boolean {
  const company = getCompany(state);
  return Boolean(company.owner) && checkForIsAdmin(company, getActiveUser(state).id);
}

export function isOwner(state: RootState): boolean {
  return checkForIsOwner(getCompany(state), getActiveUser(state).id);
}

export function hasWagesAccess(state: RootState): boolean {
  return hasAccess(isAdmin(state), getActiveUser(state).access, getCompany(state).employeeAccess, 'wages');
}

export function hasClientsAccess(state: RootState): boolean {
  return hasAccess(isAdmin(state), getActiveUser(state).access, getCompany(state).employeeAccess, 'clients');
}

export function hasInvoicesAccess(state: RootState): boolean {
  return hasAccess(isAdmin(state), getActiveUser(state).access, getCompany(state).employeeAccess, 'invoices');
}

/** Whoever may add and change jobs also sees all of them. */
export function mayEditJobs(state: RootState): boolean {
  return isAdmin(state) || Boolean(getCompany(state).openJobAccess);
}

// What the company has switched on

export const getFeatures = createSelector(
  [(state: RootState) => Boolean(getCompany(state).pin), (state: RootState) => getCompany(state).features?.scheduling],
  (hasCompany, scheduling): Record<Features, boolean> => ({
    [Features.TIMESHEETS]: hasCompany,
    [Features.SCHEDULING]: hasCompany && scheduling !== false,
    [Features.GPS]: hasCompany,
    [Features.TIME_OFF]: hasCompany,
    [Features.PHOTO_TIME_CLOCK]: hasCompany,
  }),
);

export const isGpsTimesheetsEnabled = (state: RootState) =>
  getFeatures(state).gps && Boolean(getCompany(state).locationEnabled);
export const isPhotoClockInEnabled = (state: RootState) =>
  getFeatures(state).photoTimeClock && Boolean(getCompany(state).photoClockIn);
export const isPhotoClockOutEnabled = (state: RootState) =>
  getFeatures(state).photoTimeClock && Boolean(getCompany(state).photoClockOut);

// Its lists

export const selectClientList = createSelector([getClients], (clients) =>
  Object.values(clients)
    .filter(({ deleted }) => !deleted)
    .sort((a, b) => compareTexts(a.name, b.name)),
);

export const selectUsersCompaniesList = createSelector([getUsersCompanies], (companies) => Object.values(companies));

export const selectRoles = createSelector([getRoles], (roles): Role[] =>
  roles ? Object.values(roles).sort((a, b) => compareTexts(a.title, b.title)) : emptyArray,
);
