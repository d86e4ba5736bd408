import {
  collection,
  type CollectionReference,
  deleteDoc,
  doc,
  getDocs,
  type Query,
  query,
  type QuerySnapshot,
  setDoc,
  where,
} from 'firebase/firestore';
import { extractError } from '@/domain/errors';
import { getHolidaysListenerId } from '@/domain/ids';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import { firestore } from '@/services/firebase/firestore';
import { addFirestoreListener } from '@/services/listeners/firestoreListener';
import type { Stop } from '@/services/listeners/listenersManager';
import { withTimeLimit } from '@/services/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

type Holidays = Record<string, Holiday>;

/** Saves a new or an edited holiday. Who was paid for it is marked elsewhere and stays. */
export function createHoliday(holiday: Holiday): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const { date, title, percentIncrease, statPay = [] } = holiday;
    const fields = { date, title, percentIncrease, statPay };
    dispatch({ type: ActionTypes.CREATE_HOLIDAY_LOADING, holiday });
    try {
      await withTimeLimit(setDoc(doc(holidaysOf(pin), date), fields, { mergeFields: Object.keys(fields) }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.CREATE_HOLIDAY_FAILURE, error: extractError(error) }));
      return;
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
      await withTimeLimit(deleteDoc(doc(holidaysOf(pin), holiday.date)));
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_HOLIDAY_SUCCESS, holiday }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_HOLIDAY_FAILURE, error: extractError(error) }));
    }
  };
}

/** A company's holidays of a range, by day. */
export async function fetchHolidays(pin: string, dateRange: DateRange): Promise<Holidays> {
  return byDay(await withTimeLimit(getDocs(holidaysIn(pin, dateRange))));
}

/** Reads the active company's holidays of a range into the store, or keeps them there: one range for each key. */
export function loadHolidays(dateRange: DateRange, isListener = false, dateKey?: string): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const deliver = (holidays: Holidays) =>
      dispatch(
        forCompany(pin, { type: ActionTypes.GET_HOLIDAYS_SUCCESS, holidays: Object.entries(holidays), dateRange }),
      );
    const fail = (error: unknown) =>
      dispatch(forCompany(pin, { type: ActionTypes.GET_HOLIDAYS_FAILURE, error: extractError(error) }));

    dispatch({ type: ActionTypes.GET_HOLIDAYS_LOADING, dateRange });
    if (!pin) return () => {};
    if (isListener && dateKey) {
      const source = holidaysIn(pin, dateRange);
      return addFirestoreListener(getHolidaysListenerId(dateKey), source, (found) => deliver(byDay(found)), fail);
    }
    fetchHolidays(pin, dateRange).then(deliver, fail);
    return () => {};
  };
}

const holidaysOf = (pin: string) =>
  collection(firestore(), `CompanyHolidays/${pin}/Holidays`) as CollectionReference<Holiday, Holiday>;

const holidaysIn = (pin: string, { start, end }: DateRange): Query<Holiday, Holiday> =>
  query(holidaysOf(pin), where('date', '>=', start), where('date', '<=', end));

const byDay = ({ docs }: QuerySnapshot<Holiday, Holiday>): Holidays =>
  Object.fromEntries(docs.map((found) => found.data()).map((holiday) => [holiday.date, holiday]));
