import { Map, OrderedMap } from 'immutable';
import type { TimeOffBalance, TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepEntries, keepRecord, mergeEntries } from '../keepIdentity';
import { storeFields } from '../persistence/transforms';

/** Request ids by day. A deleted request may still be listed: readers skip what `requestCache` lacks. */
export type RequestIdsByDay = Map<string, string[]>;

export interface TimeOffState {
  /** By id, in the order in which they arrived, deleted ones included. */
  policies: OrderedMap<string, TimeOffPolicy>;
  /** They have arrived since the start, so that none means none. */
  policiesLoaded: boolean;
  requestCache: Map<string, TimeOffRequest>;
  /** Ids of the paged list, newest first. */
  requestList: string[];
  /** Those of all members. */
  requestsByDate: RequestIdsByDay;
  requestsByUserByDate: Map<string, RequestIdsByDay>;
  /** Those that wait for a decision. */
  pendingRequests: OrderedMap<string, TimeOffRequest>;
  /** By user, as far as the member may see them. */
  balances: Map<string, TimeOffBalance>;
  /** As for the policies: none means that all is left. */
  balancesLoaded: boolean;
}

export const initialState: TimeOffState = {
  policies: OrderedMap(),
  policiesLoaded: false,
  requestCache: Map(),
  requestList: [],
  requestsByDate: Map(),
  requestsByUserByDate: Map(),
  pendingRequests: OrderedMap(),
  balances: Map(),
  balancesLoaded: false,
};

export const timeOffTransform = storeFields(initialState, ['policies']);

export function timeOff(state = initialState, action: AppAction): TimeOffState {
  switch (action.type) {
    case ActionTypes.TIME_OFF_POLICIES_LOADED:
      return { ...state, policies: keepEntries(state.policies, action.policies), policiesLoaded: true };
    case ActionTypes.TIME_OFF_POLICY_LOADED:
      return { ...state, policies: state.policies.set(action.policy.id, action.policy) };
    case ActionTypes.TIME_OFF_POLICY_DELETED:
      return { ...state, policies: state.policies.delete(action.policyId) };
    case ActionTypes.TIME_OFF_BALANCES_LOADED:
      return { ...state, balances: keepEntries(state.balances, action.balances), balancesLoaded: true };
    case ActionTypes.TIME_OFF_PENDING_REQUESTS_LOADED:
      return { ...state, pendingRequests: keepEntries(state.pendingRequests, action.requests) };
    case ActionTypes.TIME_OFF_REQUESTS_LOADED:
      return {
        ...state,
        requestList: keepRecord(state.requestList, action.requestIds),
        requestCache: mergeEntries(state.requestCache, action.requestCache),
      };
    case ActionTypes.TIME_OFF_REQUEST_DELETED:
      return { ...state, requestCache: state.requestCache.delete(action.requestId) };
    case ActionTypes.TIME_OFF_REQUESTS_BY_DATE_LOADED: {
      const { userId, requestsByDate } = action;
      const loaded: TimeOffState = {
        ...state,
        requestCache: mergeEntries(state.requestCache, action.requestCache),
      };
      if (!userId) return { ...loaded, requestsByDate: mergeEntries(state.requestsByDate, requestsByDate) };
      const ofUser = mergeEntries(state.requestsByUserByDate.get(userId) ?? Map<string, string[]>(), requestsByDate);
      return { ...loaded, requestsByUserByDate: state.requestsByUserByDate.set(userId, ofUser) };
    }
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
