import type { Features } from '@/domain/constants';
import { extractError } from '@/domain/utils/errors';
import type { Company } from '@/domain/records/company';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import { readValue } from '@/services/firebase/database';
import type { Turn } from '@/services/server/inTurn';
import { type FormEdit, saveForm } from '@/services/server/saveForm';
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

/** A form of settings. `changes` tells what to write for the edits since a `start`. */
export interface SettingsEdit<Values extends object = object> extends FormEdit<Values> {
  changes(start: Values): CompanyEdit;
}

/** Changes settings of the active company. */
export const updateCompany = (edit: CompanyEdit): AppThunk<Promise<void>> => saveSettings(changeTo(edit));

/** Saves a form of the active company's settings. */
export function saveSettings<Values extends object>(form: SettingsEdit<Values>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const company = getCompany(getState());
    dispatch({ type: ActionTypes.COMPANY_UPDATE_REQUEST });
    try {
      const saved = await writeSettings(company, form);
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
    // From then on the listener moves the switch, also back when the write is refused.
    let isSent = false;
    const send = () => {
      isSent = true;
      return enabled;
    };
    try {
      await requireConnection();
      dispatch({ type: ActionTypes.SET_GPS_SETTING, enabled });
      await writeSettings(company, changeTo({ locationEnabled: send }));
    } catch (error) {
      if (!isSent) dispatch(forCompany(company.pin, { type: ActionTypes.SET_GPS_SETTING, enabled: !enabled }));
      dispatch(forCompany(company.pin, { type: ActionTypes.SET_GPS_SETTING_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

const changeTo = (edit: CompanyEdit): SettingsEdit => ({ opened: {}, edited: {}, changes: () => edit });

function writeSettings<Values extends object>(
  { pin, owner }: Company,
  { changes, ...form }: SettingsEdit<Values>,
): Promise<Partial<Company>> {
  const work = async (start: Values, turn: Turn) => {
    const now = await readCompany(pin);
    if (!now) throw new Error('company-not-found');
    if (turn.arrived !== undefined) return {};
    const saved: Record<string, unknown> = {};
    const paths: Record<string, unknown> = {};
    for (const [field, value] of Object.entries(changes(start))) {
      if (value === undefined) continue;
      saved[field] = typeof value === 'function' ? value(now) : value;
      paths[placeOf(pin, owner, field)] = saved[field] ?? null;
    }
    await turn.write(withoutUndefined(paths));
    return saved;
  };
  return saveForm(pin, 'company', form, work, [`Companies/${pin}`]);
}

/** Fills fields of a company without a turn, which only its admins have. Gives them back as they are stored. */
export async function saveCompany(company: Company, edit: CompanyEdit): Promise<Partial<Company>> {
  const { pin, owner } = company;
  const given = Object.entries(edit).filter(([, value]) => value !== undefined);
  const places = given.map(([field, value]) => [
    placeOf(pin, owner, field),
    typeof value === 'function' ? (stored: unknown) => value({ ...company, [field]: stored ?? undefined }) : value,
  ]);
  const saved = await savePlaces(Object.fromEntries(places));
  return Object.fromEntries(given.map(([field]) => [field, saved[placeOf(pin, owner, field)]]));
}

/** Every member reads the company, but not every member may read its wages. */
const placeOf = (pin: string, owner: string, field: string): string =>
  field === 'ownerWage' ? `Wages/${pin}/${owner}` : `Companies/${pin}/${field}`;
