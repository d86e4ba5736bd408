import { type DataSnapshot, ref } from 'firebase/database';
import { database } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

/** By then the records have followed a payment, also on a slow line. */
const FOLLOWED = 10_000;

/** Keeps the payments in the store that are on their way into the records: here all marks of one arrive together. */
export function listenToPayments(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    const take = (marks: DataSnapshot) => {
      const at = Date.now();
      dispatch(forCompany(pin, { type: ActionTypes.PAYMENTS_ARRIVED, payments: marks.val() ?? {}, at }));
      if (getState().payments.data.isEmpty()) return;
      setTimeout(() => dispatch(forCompany(pin, { type: ActionTypes.PAYMENTS_FOLLOWED, storedAt: at })), FOLLOWED);
    };
    return addRealtimeListener('payments', ref(database(), `PayMarks/${pin}`), take, undefined, true);
  };
}
