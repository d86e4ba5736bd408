import { extractError } from '@/domain/utils/errors';
import type { FollowedRange } from './actions/followed';
import { ActionTypes } from './actionTypes';
import { forCompany } from './companySwitch';
import type { AppThunk } from './dispatch';
import { getCompany } from './selectors/getters';

/** In ms: from then on a silent server counts as a failed load, until it answers after all. */
const PATIENCE = 15_000;

interface Follower {
  arrive(): void;
  fail(error: unknown): void;
  leave(): void;
}

/** Tells the store that somebody has begun to load the records of a range. Sums wait for them. */
export function followRange(range: FollowedRange): AppThunk<Follower> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    let isAwaited = true;
    const settle = () => {
      clearTimeout(timer);
      isAwaited = false;
    };
    const follower: Follower = {
      arrive() {
        settle();
        dispatch(forCompany(pin, { type: ActionTypes.RANGE_ARRIVED, range }));
      },
      fail(error) {
        settle();
        dispatch(forCompany(pin, { type: ActionTypes.RANGE_FAILED, range, error: extractError(error) }));
      },
      leave() {
        if (isAwaited) dispatch(forCompany(pin, { type: ActionTypes.RANGE_LEFT, range }));
        settle();
      },
    };
    const timer = setTimeout(() => follower.fail(new Error('timeout')), PATIENCE);
    dispatch({ type: ActionTypes.RANGE_FOLLOWED, range });
    return follower;
  };
}
