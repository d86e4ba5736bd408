import { ref, update } from 'firebase/database';
import type { Features } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import type { Company } from '@/domain/records/company';
import { database, readValue } from '@/services/firebase/database';
import { requireConnection, saveOnline } from '@/services/server/saveOnline';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

/** Null when there is none. */
export const readCompany = (pin: string) => readValue<Company>(`Companies/${pin}`);

/** Changes settings of the active company. */
export function updateCompany(changes: Partial<Company>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    dispatch({ type: ActionTypes.COMPANY_UPDATE_REQUEST, company: changes });
    try {
      await saveCompany(company, changes);
    } catch (error) {
      dispatch({ type: ActionTypes.COMPANY_UPDATE_REQUEST_FAILURE, error: extractError(error) });
      throw error;
    }
    // The user may have entered another company meanwhile, which must not take the changes over.
    const isSame = getCompany(getState()).pin === company.pin;
    dispatch({ type: ActionTypes.COMPANY_UPDATE_REQUEST_SUCCESS, company: isSame ? changes : {} });
  };
}

/** The same for the feature switches. */
function updateCompanyFeatures(changes: Partial<Company>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    dispatch({ type: ActionTypes.COMPANY_UPDATE_FEATURES, company: changes });
    try {
      await saveCompany(company, changes);
    } catch (error) {
      dispatch({ type: ActionTypes.COMPANY_UPDATE_FEATURES_FAILURE, error: extractError(error) });
      throw error;
    }
    const isSame = getCompany(getState()).pin === company.pin;
    dispatch({ type: ActionTypes.COMPANY_UPDATE_FEATURES_SUCCESS, company: isSame ? changes : {} });
  };
}

/** Null leaves a feature to its default. */
export function updateCompanyFeature(feature: Features, value: boolean | null): AppThunk<Promise<void>> {
  return (dispatch, getState) => {
    const { features } = getCompany(getState());
    return dispatch(updateCompanyFeatures({ features: { ...features, [feature]: value } }));
  };
}

/** The switch moves before the answer. */
export function setGpsSetting(enabled: boolean): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    try {
      await requireConnection();
      dispatch({ type: ActionTypes.SET_GPS_SETTING, enabled });
      await saveCompany(company, { locationEnabled: enabled });
    } catch (error) {
      dispatch(forCompany(company.pin, { type: ActionTypes.SET_GPS_SETTING_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

/** Writes only the given fields, so that others may change the rest at the same time. */
export async function saveCompany({ pin, owner }: Company, changes: Partial<Company>): Promise<void> {
  const paths = Object.entries(changes)
    .filter(([, value]) => value !== undefined)
    // Every member reads the company, but not every member may read its wages.
    .map(([field, value]) => [field === 'ownerWage' ? `Wages/${pin}/${owner}` : `Companies/${pin}/${field}`, value]);
  await saveOnline(() => update(ref(database()), Object.fromEntries(paths)));
}
