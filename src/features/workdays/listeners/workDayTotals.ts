import { extractError } from '@/domain/utils/errors';
import type { TotalsData } from '@/domain/records/totals';
import { buildWorkDayTotalsCacheHash } from '@/domain/totals/cacheHash';
import { documentOf } from '@/services/firebase/firestore';
import { callFunction } from '@/services/firebase/functions';
import { addDocumentListener } from '@/services/listeners/firestoreListener';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { hasWagesAccess } from '@/store/selectors/company';
import { getCompany } from '@/store/selectors/getters';

interface Scope {
  /** First and last day. */
  start: string;
  end: string;
  role?: string | null;
  job?: string | null;
  employee?: string | null;
}

/** Keeps totals that the server computes in the store. It is asked whenever it has none: it drops old ones. */
export function getWorkDayTotals(scope: Scope): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    const hash = buildWorkDayTotalsCacheHash({ companyPin: pin, ...scope });
    const fail = (error: unknown) =>
      dispatch(forCompany(pin, { type: ActionTypes.WORKDAY_TOTALS_FAILURE, hash, error: extractError(error) }));
    // Without the right to see wages there are the hours alone.
    const kind = hasWagesAccess(getState()) ? 'WorkDayTotals' : 'WorkDayHours';
    const source = documentOf<TotalsData>(`CacheData/${pin}/${kind}/${hash}`);
    return addDocumentListener(
      uniqueListenerId('work-day-totals'),
      source,
      (snapshot) => {
        const totals = snapshot.data();
        if (totals) {
          dispatch(forCompany(pin, { type: ActionTypes.WORKDAY_TOTALS_SUCCESS, hash, totals }));
          return;
        }
        dispatch(forCompany(pin, { type: ActionTypes.WORKDAY_TOTALS_LOADING, hash }));
        callFunction('getWorkDayTotals', { ...scope, companyPin: pin }).catch(fail);
      },
      fail,
    );
  };
}
