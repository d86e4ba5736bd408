import { deleteDoc, doc, setDoc } from 'firebase/firestore';
import { extractError } from '@/domain/utils/errors';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import type { Holiday } from '@/domain/records/holiday';
import { saveOnline } from '@/services/server/saveOnline';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { holidaysOf } from '../references';

/** Saves a new or an edited holiday. Who was paid for it is marked elsewhere and stays. */
export function createHoliday(holiday: Holiday): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const { date, title, percentIncrease, statPay = [] } = holiday;
    const fields = withoutUndefined({ date, title, percentIncrease, statPay });
    dispatch({ type: ActionTypes.CREATE_HOLIDAY_LOADING, holiday });
    try {
      await saveOnline(() => setDoc(doc(holidaysOf(pin), date), fields, { mergeFields: Object.keys(fields) }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.CREATE_HOLIDAY_FAILURE, error: extractError(error) }));
      throw error;
    }
    const paid = getState().holidays.data.get(date)?.paid;
    const saved = paid ? { ...fields, paid } : fields;
    dispatch(forCompany(pin, { type: ActionTypes.CREATE_HOLIDAY_SUCCESS, holiday: saved }));
  };
}

export function deleteHoliday(holiday: Holiday): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.DELETE_HOLIDAY_LOADING, holiday });
    try {
      await saveOnline(() => deleteDoc(doc(holidaysOf(pin), holiday.date)));
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_HOLIDAY_SUCCESS, holiday }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_HOLIDAY_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}
