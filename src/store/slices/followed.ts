/*
 * Keeps a small loading state for each followed date range, in a map within a map: first the kind
 * of record and the user, then the range as text. Following, arrival, failure and leaving each
 * change one such entry through `update`.
 */
import { Map } from 'immutable';
import { formatDateRange } from '@/domain/utils/format';
import type { FollowedRange } from '../actions/followed';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { initialListState, type ListState, listStateFailureUpdater } from '../listStates';

/** How far the holidays and the leave have arrived that bear on a sum: without them it would be too low. */
export interface FollowedState {
  /** By `followedKey`, then by the key text of the range. */
  ranges: Map<string, Map<string, ListState>>;
}

export const initialState: FollowedState = { ranges: Map() };

/**
 * Records `x` of user `ann` get the key `x ann`; without a user the key is just `x`.
 */
export const followedKey = ({ records, userId }: Pick<FollowedRange, 'records' | 'userId'>) =>
  userId ? `${records} ${userId}` : records;

export function followed(state = initialState, action: AppAction): FollowedState {
  // A missing outer entry starts as an empty map, and `change` gets undefined for a range not seen
  // before, hence the defaults below.
  const update = ({ range }: { range: FollowedRange }, change: (list?: ListState) => ListState) => ({
    ranges: state.ranges.update(followedKey(range), Map(), (ranges) => ranges.update(formatDateRange(range), change)),
  });
  switch (action.type) {
    case ActionTypes.RANGE_FOLLOWED:
      // `valid` is kept, so a range that had arrived still counts while it is followed again.
      return update(action, (list = initialListState) => ({ ...list, loading: true, error: null }));
    case ActionTypes.RANGE_ARRIVED:
      return update(action, () => ({ valid: true, loading: false, error: null }));
    case ActionTypes.RANGE_FAILED:
      return update(action, listStateFailureUpdater(action));
    case ActionTypes.RANGE_LEFT:
      // Ends the waiting only; `valid` and any error stay.
      return update(action, (list = initialListState) => ({ ...list, loading: false }));
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
