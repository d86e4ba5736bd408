import type { Features } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import type { Company } from '@/domain/records/company';
import { readValue } from '@/services/firebase/database';
import { requireConnection } from '@/services/server/saveOnline';
import { savePlaces } from '@/services/server/savePlaces';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

/** Null when there is none. */
export const readCompany = (pin: string) => readValue<Company>(`Companies/${pin}`);

/** What to write. A function lays an edit over a field in which others work too, as it is stored at that moment. */
export type CompanyEdit = { [Field in keyof Company]?: Company[Field] | ((now: Company) => Company[Field]) };

/** Changes settings of the active company. */
export function updateCompany(edit: CompanyEdit): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    dispatch({ type: ActionTypes.COMPANY_UPDATE_REQUEST });
    try {
      const saved = await saveCompany(company, edit);
      // The user may have entered another company meanwhile, which must not take the changes over.
      const isSame = getCompany(getState()).pin === company.pin;
      dispatch({ type: ActionTypes.COMPANY_UPDATE_REQUEST_SUCCESS, company: isSame ? saved : {} });
    } catch (error) {
      dispatch({ type: ActionTypes.COMPANY_UPDATE_REQUEST_FAILURE, error: extractError(error) });
      throw error;
    }
  };
}

/** Null leaves a feature to its default. */
export function updateCompanyFeature(feature: Features, value: boolean | null): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    dispatch({ type: ActionTypes.COMPANY_UPDATE_FEATURES });
    try {
      const saved = await saveCompany(company, { features: ({ features }) => ({ ...features, [feature]: value }) });
      const isSame = getCompany(getState()).pin === company.pin;
      dispatch({ type: ActionTypes.COMPANY_UPDATE_FEATURES_SUCCESS, company: isSame ? saved : {} });
    } catch (error) {
      dispatch({ type: ActionTypes.COMPANY_UPDATE_FEATURES_FAILURE, error: extractError(error) });
      throw error;
    }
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

/** Writes only the given fields, so that others may change the rest at the same time. Gives them back as they are stored. */
export async function saveCompany(company: Company, edit: CompanyEdit): Promise<Partial<Company>> {
  const { pin, owner } = company;
  const given = Object.entries(edit).filter(([, value]) => value !== undefined);
  // Every member reads the company, but not every member may read its wages.
  const placeOf = (field: string) => (field === 'ownerWage' ? `Wages/${pin}/${owner}` : `Companies/${pin}/${field}`);
  const places = given.map(([field, value]) => [
    placeOf(field),
    typeof value === 'function' ? (stored: unknown) => value({ ...company, [field]: stored ?? undefined }) : value,
  ]);
  const saved = await savePlaces(Object.fromEntries(places));
  return Object.fromEntries(given.map(([field]) => [field, saved[placeOf(field)]]));
}
