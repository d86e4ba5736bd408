/*
 * Loads the usage records into the store and marks which one is being looked at. The thunk
 * announces the request, waits for the read and then dispatches its outcome, which is a success or
 * a failure action.
 */
import { orderByChild, query, ref } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import { authentication } from '@/services/firebase/auth';
import { database, readValue } from '@/services/firebase/database';
import type { AppAction } from '@/store/actions';
import type { CompanyAnalytic } from '@/store/actions/analytics';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';

/** Reads the usage of all companies. */
export function fetchAnalytics(): AppThunk<Promise<void>> {
  return async (dispatch) => {
    dispatch({ type: ActionTypes.ANALYTICS_REQUEST });
    const outcome = await readAnalytics();
    // An answer that comes after the sign-out is not for the next person.
    if (authentication().currentUser) dispatch(outcome);
  };
}

export const setCurrentAnalytic = (analytic: CompanyAnalytic) => ({ type: ActionTypes.SET_CURRENT_ANALYTIC, analytic });

/**
 * Does not reject when the read fails: the error becomes a failure action that the thunk can
 * dispatch like a success.
 */
async function readAnalytics(): Promise<AppAction> {
  try {
    const all = query(ref(database(), 'Analytics'), orderByChild('initDate'));
    const records = await readValue<Record<string, CompanyAnalytic>>(all);
    // An empty result is thrown so that the catch below reports it as a failure, not as an empty
    // list.
    if (!records) throw new Error('not-found');
    return { type: ActionTypes.ANALYTICS_REQUEST_SUCCESS, analytics: Object.values(records) };
  } catch (error) {
    return { type: ActionTypes.ANALYTICS_REQUEST_FAILURE, error: extractError(error) };
  }
}
