import { getDocsFromServer, query, type QuerySnapshot, where } from 'firebase/firestore';
import { getHolidaysListenerId } from '@/domain/utils/ids';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import { addKeptListener } from '@/services/listeners/firestoreListener';
import { getListenersManager, type Stop } from '@/services/listeners/listenersManager';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { followRange } from '@/store/followRange';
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
    if (!pin) return () => {};
    const id = isListener && dateKey ? getHolidaysListenerId(dateKey) : null;
    // The one before may have waited for the same range: it leaves first.
    if (id) getListenersManager().removeListener(id);
    const { arrive, fail, leave } = dispatch(followRange({ ...dateRange, records: 'holidays' }));
    const deliver = (found: Holidays) => {
      const holidays = Object.entries(found);
      dispatch(forCompany(pin, { type: ActionTypes.GET_HOLIDAYS_SUCCESS, holidays, dateRange }));
      arrive();
    };
    if (id) return addKeptListener(id, holidaysIn(pin, dateRange), (found) => deliver(byDay(found)), fail, leave);
    fetchHolidays(pin, dateRange).then(deliver, fail);
    return () => {};
  };
}

const holidaysIn = (pin: string, { start, end }: DateRange) =>
  query(holidaysOf(pin), where('date', '>=', start), where('date', '<=', end));

const byDay = ({ docs }: QuerySnapshot<Holiday, Holiday>): Holidays =>
  Object.fromEntries(docs.map((found) => found.data()).map((holiday) => [holiday.date, holiday]));
