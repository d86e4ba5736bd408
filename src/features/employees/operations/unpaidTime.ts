import { getDocFromServer } from 'firebase/firestore';
import { addDays, toDay } from '@/domain/dates/dates';
import type { TotalsData } from '@/domain/records/totals';
import { buildWorkDayTotalsCacheHash } from '@/domain/totals/cacheHash';
import { documentOf } from '@/services/firebase/firestore';
import { callFunction } from '@/services/firebase/functions';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

/** As many days as the server counts at once. */
const COUNTED_DAYS = 400;

/** What a member has worked and taken off lately that nobody has marked paid, in ms. */
export function getUnpaidTime(userId: string): AppThunk<Promise<number>> {
  return async (_dispatch, getState) => {
    const { pin: companyPin } = getCompany(getState());
    const today = toDay();
    const scope = { companyPin, start: addDays(today, 1 - COUNTED_DAYS), end: today, employee: userId };
    await withTimeLimit(callFunction('getWorkDayTotals', scope));
    const place = `CacheData/${companyPin}/WorkDayHours/${buildWorkDayTotalsCacheHash(scope)}`;
    const hours = await withTimeLimit(getDocFromServer(documentOf<TotalsData>(place)));
    return hours.data()?.unpaidDuration ?? 0;
  };
}
