import { type DataSnapshot, ref, update } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Company, UsersCompaniesEntry } from '@/domain/records/company';
import { database } from '@/services/firebase/database';
import { ListenerIds, type Stop } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { mayWrite } from '@/services/server/writeLock';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { getActiveCompanyPin, getActiveUser, getCompany, getUsersCompanies } from '@/store/selectors/getters';
import { readCompany } from '../operations/company';
import { readParting } from '../operations/parting';

/** What is still being read for an older one is out of date. */
let newest: DataSnapshot | undefined;

/** Follows the list of companies that the signed-in user belongs to. */
export function listenToCompanyAccess(): AppThunk<Stop> {
  return (dispatch, getState) => {
    dispatch({ type: ActionTypes.USERS_COMPANIES_LOADING });
    const { id } = getActiveUser(getState());
    if (!id) return () => {};
    const loadParting = () =>
      readParting(id).then(
        (parting) =>
          void (getActiveUser(getState()).id === id && dispatch({ type: ActionTypes.PARTING_LOADED, parting })),
        () => {},
      );
    // It arrives with the list.
    let partingLoaded = loadParting();
    let hadCompany = false;

    const followList = async (snapshot: DataSnapshot) => {
      newest = snapshot;
      const { pin: activePin } = getCompany(getState());
      const entry: UsersCompaniesEntry | null = snapshot.val();
      if (entry?.pin && !entry.pins && mayWrite())
        update(snapshot.ref, { [`pins/${entry.pin}`]: true }).catch(() => {});

      const pins = listPins(entry);
      if (hadCompany && pins.length === 0) partingLoaded = loadParting();
      hadCompany = pins.length > 0;
      // Whoever was laid off is not invited to found a company before that is known.
      if (!hadCompany) await partingLoaded;
      const { companies, error } = await readCompanies(pins, getState);
      if (snapshot !== newest || getActiveUser(getState()).id !== id) return;
      if (error !== undefined) {
        dispatch({ type: ActionTypes.USERS_COMPANIES_ERROR, error: extractError(error) });
        // An empty list would tell a member that they belong nowhere.
        if (Object.keys(companies).length === 0) return;
      } else if (getState().usersCompanies.error) {
        dispatch({ type: ActionTypes.USERS_COMPANIES_LOADING });
      }
      // Only a company that was active all the time: the list may be older than one entered meanwhile.
      if (activePin && !Object.hasOwn(companies, activePin) && getActiveCompanyPin(getState()) === activePin) {
        dispatch({ type: ActionTypes.SET_COMPANY_ACTIVE, companyPin: null });
      }
      dispatch({ type: ActionTypes.USERS_COMPANIES_LOADED, companies });
    };

    return addRealtimeListener(
      ListenerIds.COMPANY_ACCESS,
      ref(database(), `UsersCompanies/${id}`),
      (snapshot) => void followList(snapshot),
      (error) => dispatch({ type: ActionTypes.USERS_COMPANIES_ERROR, error: extractError(error) }),
    );
  };
}

export function listPins(entry: UsersCompaniesEntry | null): string[] {
  const pins = Object.keys(entry?.pins ?? {});
  return entry?.pin && !pins.includes(entry.pin) ? [...pins, entry.pin] : pins;
}

/** A company that cannot be read stays as it is held. `error` is the last failure. */
async function readCompanies(pins: readonly string[], getState: () => RootState) {
  let error: unknown;
  const records = await Promise.all(
    pins.map((pin) =>
      readCompany(pin).catch((failure: unknown) => {
        error = failure;
        return getUsersCompanies(getState())[pin];
      }),
    ),
  );
  const companies: Record<string, Company> = {};
  for (const company of records) if (company?.pin) companies[company.pin] = company;
  return { companies, error };
}
