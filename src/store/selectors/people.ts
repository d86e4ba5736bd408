import { createSelector } from 'reselect';
import { deepEqual } from '@/domain/utils/collections';
import { employeeFromCompany, sortEmployees } from '@/domain/company/people';
import type { Employee } from '@/domain/records/people';
import type { RootState } from '../rootReducer';
import { getActiveUser, getCompany, getEmployees } from './getters';
import type { SelectorProps } from './props';

/** The owner counts as one of the people. Other changes of the company leave the record as it is. */
const selectOwner = createSelector(
  [getCompany],
  (company): Employee | null => (company.owner ? employeeFromCompany(company) : null),
  { memoizeOptions: { resultEqualityCheck: deepEqual } },
);

/** Everybody by id, laid-off and pending members included. */
export const makeUserCache = createSelector([getEmployees, selectOwner], (employees, owner) =>
  owner ? { ...employees, [owner.id]: owner } : employees,
);
export const selectEmployeesWithOwner = makeUserCache;

/** Whether somebody without a record was deleted for good, and is not only yet to arrive. */
export const isEverybodyLoaded = ({ company, employees }: RootState): boolean => company.loaded && !employees.isLoading;

export function getUser(state: RootState, { userId }: SelectorProps): Employee | undefined {
  return userId ? makeUserCache(state)[userId] : undefined;
}

const selectAccount = createSelector([getActiveUser], ({ id, name }): Employee => ({ id: id ?? '', name: name ?? '' }));

/**
 * Whose hours are shown or entered. Whoever has entered a company without a connection has none of its people, and still
 * has to clock out.
 */
export function getWorker(state: RootState, { userId }: SelectorProps): Employee | undefined {
  const isAwaited = userId && userId === getActiveUser(state).id && state.employees.isLoading;
  return getUser(state, { userId }) ?? (isAwaited ? selectAccount(state) : undefined);
}

export function selectActiveUserEmployee(state: RootState): Employee | undefined {
  return getUser(state, { userId: getActiveUser(state).id });
}

// The members without the owner, unless the owner has a record among them

export const removeDeletedEmployees = createSelector([getEmployees], (employees) =>
  Object.values(employees).filter(isNotDeleted),
);
export const removeActiveEmployees = createSelector([getEmployees], (employees) =>
  Object.values(employees).filter(({ deleted }) => deleted),
);
export const removePendingEmployees = createSelector([getEmployees], (employees) =>
  sortEmployees(Object.values(employees).filter(hasJoined)),
);
export const removeDeletedAndPendingEmployees = createSelector([removePendingEmployees], (employees) =>
  employees.filter(isNotDeleted),
);
export const sortedActiveEmployees = createSelector([removeDeletedEmployees], (employees) =>
  sortEmployees([...employees]),
);
export const sortedDeletedEmployees = createSelector([removeActiveEmployees], (employees) =>
  sortEmployees([...employees]),
);

export function selectEmployeeCount(state: RootState): number {
  return removeDeletedAndPendingEmployees(state).length;
}

export const getAdminEmployees = createSelector(
  [removeDeletedAndPendingEmployees, (state: RootState) => getCompany(state).owner],
  (employees, owner) => employees.filter(({ id, isAdmin }) => isAdmin || id === owner),
);

// Everybody, the owner once

export const activeAndDeletedEmployeesWithOwner = createSelector([makeUserCache], (users) =>
  sortEmployees(Object.values(users).filter(hasJoined)),
);
export const activeEmployeesWithOwner = createSelector([activeAndDeletedEmployeesWithOwner], (users) =>
  users.filter(isNotDeleted),
);

/** Whom the user can start a chat with, the owner last. */
export const getChatMessagingUsers = createSelector(
  [removeDeletedAndPendingEmployees, selectOwner, (state: RootState) => getActiveUser(state).id],
  (employees, owner, userId) =>
    [...employees.filter(({ id }) => id !== owner?.id), ...(owner ? [owner] : [])]
      .filter(({ id }) => id !== userId)
      .map(({ id, name }) => ({ id, name })),
);

function isNotDeleted({ deleted }: Employee): boolean {
  return !deleted;
}

function hasJoined({ pending }: Employee): boolean {
  return !pending;
}
