import { doc } from 'firebase/firestore';
import { extractError } from '@/domain/utils/errors';
import { layChanges, whereStored, withoutUndefined } from '@/domain/utils/mergeChanges';
import type { Holiday } from '@/domain/records/holiday';
import { removeDocument, saveDocument } from '@/services/server/saveDocument';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { hasWagesAccess } from '@/store/selectors/company';
import { holidaysOf } from '../references';

const lists = { statPay: 'employeeId' };
/** Whoever gives somebody hours does not mean the amount that another has entered meanwhile. */
const together = [['hours', 'flatAmount']];

/**
 * Saves a new holiday, or what an editor changed of one since it was `opened`. Who was paid for it is marked elsewhere, and
 * what it pays is for those who may see wages. `opening` is what the form began with, the same object for all of its tries:
 * what a new one had filled in gives way to a holiday that somebody else has made of the day. Tells whether somebody else has
 * made or changed it since then.
 */
export function createHoliday(
  holiday: Holiday,
  opened: Holiday | null = null,
  opening: Holiday | null = opened,
): AppThunk<Promise<boolean>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const seesPay = hasWagesAccess(getState());
    const fieldsOf = ({ date, title, percentIncrease, statPay = [] }: Holiday) =>
      seesPay ? { date, title, percentIncrease, statPay } : { date, title, percentIncrease };
    const [edited, before] = [fieldsOf(holiday), opened && fieldsOf(opened)];
    const filledIn = opening ? fieldsOf(opening) : {};
    dispatch({ type: ActionTypes.CREATE_HOLIDAY_LOADING, holiday });
    let isShared: boolean;
    try {
      const options = { lists, together, filledIn, opening };
      isShared = await saveDocument(doc(holidaysOf(pin), holiday.date), edited, before, options);
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.CREATE_HOLIDAY_FAILURE, error: extractError(error) }));
      throw error;
    }
    const known = getState().holidays.data.get(holiday.date);
    const start = before ?? whereStored(filledIn, { ...known });
    const saved = known ? { ...known, ...layChanges({ ...known }, start, edited, lists, together) } : edited;
    dispatch(forCompany(pin, { type: ActionTypes.CREATE_HOLIDAY_SUCCESS, holiday: withoutUndefined(saved) }));
    return isShared;
  };
}

export function deleteHoliday(holiday: Holiday): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.DELETE_HOLIDAY_LOADING, holiday });
    try {
      await removeDocument(doc(holidaysOf(pin), holiday.date));
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_HOLIDAY_SUCCESS, holiday }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_HOLIDAY_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}
