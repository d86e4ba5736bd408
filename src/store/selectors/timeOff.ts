import type { Map } from 'immutable';
import { createSelector } from 'reselect';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { RootState } from '../rootReducer';
import type { RequestIdsByDay } from '../slices/timeOff';
import { isAdmin } from './company';
import {
  getActiveUser,
  getTimeOffPendingRequests,
  getTimeOffPolicies,
  getTimeOffRequestCache,
  getTimeOffRequestList,
  getTimeOffRequestsByDate,
  getTimeOffRequestsByUserByDate,
} from './getters';
import { createKeyedSelector } from './memo';
import { emptyObj } from './memoKeys';
import { getUserId } from './props';

export const selectTimeOffPolicies = createSelector([getTimeOffPolicies], (policies) =>
  [...policies.values()].filter(({ deleted }) => !deleted),
);

/** Admins see all policies, the others those that are for everybody or for them. */
export const selectTimeOffPoliciesForActiveUser = createSelector(
  [selectTimeOffPolicies, (state: RootState) => getActiveUser(state).id, isAdmin],
  (policies, userId, seesAll) =>
    seesAll
      ? policies
      : policies.filter(({ assignedEmployees }) => !assignedEmployees || assignedEmployees.includes(userId ?? '')),
);

/** Newest first. */
export const selectTimeOffRequestList = createSelector(
  [getTimeOffRequestList, getTimeOffRequestCache],
  (ids, requests) => findRequests(ids, requests).sort((a, b) => b.createdAt - a.createdAt),
);

export const selectPendingTimeOffRequests = createSelector([getTimeOffPendingRequests], (requests) => [
  ...requests.values(),
]);

type RequestsByDay = Readonly<Record<string, TimeOffRequest[]>>;

/** Those of all members. */
export const selectTimeOffRequestsByDate = createSelector(
  [getTimeOffRequestsByDate, getTimeOffRequestCache],
  findRequestsByDay,
);

export const selectTimeOffRequestsByUserByDate = createKeyedSelector(
  (state, props) => getUserId(state, props) ?? '',
  [(state, props) => getTimeOffRequestsByUserByDate(state).get(getUserId(state, props) ?? ''), getTimeOffRequestCache],
  (idsByDay: RequestIdsByDay | undefined, requests: Map<string, TimeOffRequest>): RequestsByDay =>
    idsByDay ? findRequestsByDay(idsByDay, requests) : emptyObj,
);

function findRequestsByDay(idsByDay: RequestIdsByDay, requests: Map<string, TimeOffRequest>): RequestsByDay {
  return Object.fromEntries([...idsByDay].map(([day, ids]) => [day, findRequests(ids, requests)]));
}

/** Deleted requests may still be listed. */
function findRequests(ids: readonly string[], requests: Map<string, TimeOffRequest>): TimeOffRequest[] {
  return ids.flatMap((id) => requests.get(id) ?? []);
}
