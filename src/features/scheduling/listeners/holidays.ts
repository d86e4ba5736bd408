import { getDocsFromServer, query, type QuerySnapshot, where } from 'firebase/firestore';
import { extractError } from '@/domain/utils/errors';
import { getHolidaysListenerId } from '@/domain/utils/ids';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import { addKeptListener } from '@/services/listeners/firestoreListener';
import type { Stop } from '@/services/listeners/listenersManager';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { holidaysOf } from '../references';

type Holidays = Record<string, Holiday>;

/** A company's holidays of a range, by day. */
export async function fetchHolidays(pin: string, dateRange: DateRange): Promise<Holidays> {
  // Without a connection the other way to read finds none.
  return byDay(await withTimeLimit(getDocsFromServer(holidaysIn(pin, dateRange))));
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
      return addKeptListener(getHolidaysListenerId(dateKey), source, (found) => deliver(byDay(found)), fail);
    }
    fetchHolidays(pin, dateRange).then(deliver, fail);
    return () => {};
  };
}

const holidaysIn = (pin: string, { start, end }: DateRange) =>
  query(holidaysOf(pin), where('date', '>=', start), where('date', '<=', end));

const byDay = ({ docs }: QuerySnapshot<Holiday, Holiday>): Holidays =>
  Object.fromEntries(docs.map((found) => found.data()).map((holiday) => [holiday.date, holiday]));
