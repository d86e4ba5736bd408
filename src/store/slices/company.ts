/*
 * Turns actions into the state around the active company: its record, the progress of two kinds of
 * save, and flags for the developer's view, the location switch and the owner's first steps. A
 * loaded record takes the place of `data`, while the answer to a save is spread over it. Each save
 * starts with a request that clears its old error and ends in a success or a failure. Sign-out
 * resets everything; a change of company replaces the record alone.
 */
import { type Company, NO_COMPANY } from '@/domain/records/company';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepRecord } from '../keepIdentity';
import { storeFields } from '../persistence/transforms';

/** The active company. */
export interface CompanyState {
  loaded: boolean;
  /** `NO_COMPANY` when there is none. */
  data: Company;
  updateLoading: boolean;
  updateError: string | null;
  updatingFeatures: boolean;
  updatingFeaturesSuccess: boolean;
  updatingFeaturesError: string | null;
  /** User id of the owner whose company a developer is looking at. */
  isViewingAsCompanyOwner: string | null;
  /** The location switch could not be saved. */
  gpsError: 'error' | null;
  /** Picked by the owner while creating the company. */
  interests: string[] | null;
  /** A new owner has not seen the welcome screen yet. */
  welcomeOwner: boolean;
}

export const initialState: CompanyState = {
  loaded: false,
  data: NO_COMPANY,
  updateLoading: false,
  updateError: null,
  updatingFeatures: false,
  updatingFeaturesSuccess: false,
  updatingFeaturesError: null,
  isViewingAsCompanyOwner: null,
  gpsError: null,
  interests: null,
  welcomeOwner: false,
};

/**
 * The progress flags and errors are not named here: a save under way means nothing to the next
 * run.
 */
export const companyTransform = storeFields(initialState, ['data', 'welcomeOwner', 'isViewingAsCompanyOwner']);

export function company(state = initialState, action: AppAction): CompanyState {
  switch (action.type) {
    case ActionTypes.CHANGE_COMPANY:
      return { ...state, data: action.company ?? NO_COMPANY };
    case ActionTypes.COMPANY_REQUEST_SUCCESS:
      // `keepRecord` gets the old record too, so that a delivery with the same content leaves
      // `data` the same object.
      return { ...state, loaded: true, data: keepRecord(state.data, action.company) };
    case ActionTypes.COMPANY_UPDATE_REQUEST:
      return { ...state, updateLoading: true, updateError: null };
    case ActionTypes.COMPANY_UPDATE_REQUEST_SUCCESS:
      // The answer may hold only some fields: `{ name: 'B' }` over `{ pin: 'a', name: 'A' }` gives
      // `{ pin: 'a', name: 'B' }`.
      return { ...state, updateLoading: false, data: { ...state.data, ...action.company } };
    case ActionTypes.COMPANY_UPDATE_REQUEST_FAILURE:
      return { ...state, updateLoading: false, updateError: action.error };
    case ActionTypes.COMPANY_UPDATE_FEATURES:
      // The old success has to go as well, or a second save would look finished while it is still
      // running.
      return { ...state, updatingFeatures: true, updatingFeaturesError: null, updatingFeaturesSuccess: false };
    case ActionTypes.COMPANY_UPDATE_FEATURES_SUCCESS:
      return {
        ...state,
        updatingFeatures: false,
        updatingFeaturesSuccess: true,
        data: { ...state.data, ...action.company },
      };
    case ActionTypes.COMPANY_UPDATE_FEATURES_FAILURE:
      return { ...state, updatingFeatures: false, updatingFeaturesError: action.error };
    case ActionTypes.SET_GPS_SETTING:
      return { ...state, gpsError: null, data: { ...state.data, locationEnabled: action.enabled } };
    case ActionTypes.SET_GPS_SETTING_FAILURE:
      // The live record turns the switch back, unless the write is still on its way.
      return { ...state, gpsError: 'error' };
    case ActionTypes.COMPANY_INTERESTS_SELECTED:
      return { ...state, interests: action.interests };
    case ActionTypes.WELCOME_OWNER:
      return { ...state, welcomeOwner: action.welcomeOwner };
    case ActionTypes.VIEW_AS_COMPANY:
      return { ...state, isViewingAsCompanyOwner: action.companyOwner };
    case ActionTypes.VIEW_AS_RESTORE_USER:
    case ActionTypes.VIEW_AS_COMPANY_RESTORE_USER:
      // Either way back clears the owner, since a developer can go from a company on to one of its
      // members and leave from there.
      return { ...state, isViewingAsCompanyOwner: null };
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
