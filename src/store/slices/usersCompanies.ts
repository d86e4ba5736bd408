import type { Company, Parting } from '@/domain/records/company';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepRecord, keepRecords } from '../keepIdentity';
import { storeFields } from '../persistence/transforms';

/** The companies that the user may enter. */
export interface UsersCompaniesState {
  /** The company that the user chose to enter. */
  activeCompanyPin: string | null;
  /** By pin. */
  data: Record<string, Company>;
  loaded: boolean;
  /** From the last company, which did not want the user any more or exists no more. */
  parting: Parting | null;
  error: string | null;
}

export const initialState: UsersCompaniesState = {
  activeCompanyPin: null,
  data: {},
  loaded: false,
  parting: null,
  error: null,
};

export const usersCompaniesTransform = storeFields(initialState, ['data', 'activeCompanyPin', 'loaded', 'parting']);

export function usersCompanies(state = initialState, action: AppAction): UsersCompaniesState {
  switch (action.type) {
    case ActionTypes.COMPANY_REQUEST_SUCCESS: {
      const { pin } = action.company;
      // A record without a pin is what a deleted company leaves behind.
      if (!pin) return state.activeCompanyPin ? { ...state, activeCompanyPin: null } : state;
      return Object.hasOwn(state.data, pin) ? withCompany(state, action.company) : state;
    }
    case ActionTypes.SET_COMPANY_ACTIVE: {
      const { company, companyPin } = action;
      return { ...(company ? withCompany(state, company) : state), activeCompanyPin: companyPin };
    }
    case ActionTypes.USERS_COMPANIES_LOADING:
      return { ...state, error: null };
    case ActionTypes.USERS_COMPANIES_LOADED:
      return { ...state, data: keepRecords(state.data, action.companies), loaded: true };
    case ActionTypes.PARTING_LOADED:
      return { ...state, parting: action.parting };
    case ActionTypes.USERS_COMPANIES_ERROR:
      return { ...state, error: action.error };
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}

function withCompany(state: UsersCompaniesState, company: Company): UsersCompaniesState {
  const held = state.data[company.pin];
  const kept = keepRecord(held, company);
  return kept === held ? state : { ...state, data: { ...state.data, [company.pin]: kept } };
}
