import { ref } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Company } from '@/domain/records/company';
import { getCurrencyCode } from '@/domain/regions/regions';
import { getAppsFlyerId } from '@/services/analytics/appsFlyer';
import { database } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { getActiveCompanyPin, getActiveUser } from '@/store/selectors/getters';
import { saveCompany } from '../operations/company';
import { beginLiveRecords, deliverRecords } from './liveRecords';

/** Keeps the active company as it is stored. */
export function listenCompany(pin: string): AppThunk<Stop> {
  return (dispatch, getState) => {
    dispatch({ type: ActionTypes.COMPANY_REQUEST, id: pin });
    beginLiveRecords(pin);
    return addRealtimeListener(
      'company',
      ref(database(), `Companies/${pin}`),
      (snapshot) => {
        const company: Company | null = snapshot.val();
        if (company) {
          dispatch(deliverRecords(pin, { company }));
          void fillCompany(company, getActiveUser(getState()).id);
        } else if (getActiveCompanyPin(getState()) === pin) {
          // It was deleted. Another company that the user has just chosen stays.
          dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: null });
        }
      },
      (error) => dispatch({ type: ActionTypes.COMPANY_REQUEST_FAILURE, error: extractError(error) }),
    );
  };
}

/** Adds what older records lack. The listener brings it back, and a failure is made up for by the next delivery. */
async function fillCompany(company: Company, userId: string | null): Promise<void> {
  const missing: Partial<Company> = {};
  if (typeof company.currencyCode !== 'string') missing.currencyCode = await getCurrencyCode(company.locale);
  if (!company.appsFlyerId && company.owner === userId) {
    const appsFlyerId = await getAppsFlyerId().catch(() => null);
    if (appsFlyerId) missing.appsFlyerId = appsFlyerId;
  }
  if (Object.keys(missing).length > 0) await saveCompany(company, missing).catch(() => {});
}
