import { limitToFirst, orderByChild, query, ref } from 'firebase/database';
import { getDocFromServer } from 'firebase/firestore';
import { addDays, toDay } from '@/domain/dates/dates';
import type { TotalsData } from '@/domain/records/totals';
import { buildWorkDayTotalsCacheHash } from '@/domain/totals/cacheHash';
import { database, readValue } from '@/services/firebase/database';
import { documentOf } from '@/services/firebase/firestore';
import { callFunction } from '@/services/firebase/functions';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

/** What nobody has marked paid. */
export interface Owed {
  /** Worked and taken off, in ms. */
  duration: number;
  hasHolidayPay: boolean;
}

/** As many days as the server counts at once. */
const COUNTED_DAYS = 400;
/** Leave may go on after somebody is laid off. */
const DAYS_AHEAD = 60;

/** What a member is owed for the last months and the next weeks. */
export function getOwed(userId: string): AppThunk<Promise<Owed>> {
  return async (_dispatch, getState) => {
    const { pin: companyPin } = getCompany(getState());
    const end = addDays(toDay(), DAYS_AHEAD);
    const scope = { companyPin, start: addDays(end, 1 - COUNTED_DAYS), end, employee: userId };
    await withTimeLimit(callFunction('getWorkDayTotals', scope));
    const place = `CacheData/${companyPin}/WorkDayHours/${buildWorkDayTotalsCacheHash(scope)}`;
    const { unpaidDuration = 0, unpaidBreakdowns } =
      (await withTimeLimit(getDocFromServer(documentOf<TotalsData>(place)))).data() ?? {};
    return { duration: unpaidDuration, hasHolidayPay: Object.keys(unpaidBreakdowns?.statOff ?? {}).length > 0 };
  };
}

/** Whether a member has worked at all, however long ago and paid or not. */
export function hasWorked(userId: string): AppThunk<Promise<boolean>> {
  return async (_dispatch, getState) => {
    const workDays = ref(database(), `WorkDays/${getCompany(getState()).pin}/${userId}`);
    return (await readValue(query(workDays, orderByChild('queryDate'), limitToFirst(1)))) !== null;
  };
}
