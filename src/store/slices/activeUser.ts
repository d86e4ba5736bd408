import { FirebaseAuthStates } from '@/domain/constants';
import type { ActiveUser } from '@/domain/records/people';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepRecord } from '../keepIdentity';
import type { SliceTransform } from '../persistence/transforms';

/** Who is signed in, and as whom the app shows itself. */
export interface ActiveUserState {
  /** Null until the authentication service has reported. */
  firebaseAuth: FirebaseAuthStates | null;
  /** Who signed out last. */
  lastLoggedInUserId: string | null;
  /** With the fields of the member's own record once it is loaded. */
  data: ActiveUser;
  signUpLoading: boolean;
  signUpSuccess: boolean;
  signUpError: string | null;
  loginLoading: boolean;
  loginSuccess: boolean;
  loginError: string | null;
  socialSignInLoading: boolean;
  socialSignInSuccess: boolean;
  socialSignInError: string | null;
  /** The member as whom a developer sees the app. */
  isViewingAsUserId: string | null;
  /** The developer's own record meanwhile. */
  viewAsRestoreUser: ActiveUser | null;
  /** A developer sees another company as its owner. */
  isViewingCompany: boolean;
}

export const initialState: ActiveUserState = {
  firebaseAuth: null,
  lastLoggedInUserId: null,
  data: { id: null, name: null, email: null },
  signUpLoading: false,
  signUpSuccess: false,
  signUpError: null,
  loginLoading: false,
  loginSuccess: false,
  loginError: null,
  socialSignInLoading: false,
  socialSignInSuccess: false,
  socialSignInError: null,
  isViewingAsUserId: null,
  viewAsRestoreUser: null,
  isViewingCompany: false,
};

/** A sign-in does not outlive the run in which it began. */
export const activeUserTransform: SliceTransform<ActiveUserState> = {
  save: (state) => state,
  load: (saved) => ({
    ...initialState,
    ...saved,
    loginLoading: false,
    loginError: null,
    signUpLoading: false,
    signUpError: null,
  }),
};

export function activeUser(state = initialState, action: AppAction): ActiveUserState {
  switch (action.type) {
    case ActionTypes.FIREBASE_AUTH_ACTIVE:
      return withAccount({ ...state, firebaseAuth: FirebaseAuthStates.ACTIVE }, action.activeUser);
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return {
        ...initialState,
        firebaseAuth: FirebaseAuthStates.INACTIVE,
        // The person, not whom they were viewing the app as: their push token is to go.
        lastLoggedInUserId: realUser(state).id,
      };
    case ActionTypes.COMPANY_REQUEST_SUCCESS: {
      const { owner, displayName } = action.company;
      const { id, email, emailVerified } = state.data;
      return owner && displayName && owner === id
        ? withData(state, { id, email, emailVerified, name: displayName })
        : state;
    }
    case ActionTypes.EMPLOYEE_REQUEST_SUCCESS: {
      const { id, email, emailVerified } = state.data;
      const employee = id && action.employees[id];
      return employee ? withData(state, { ...employee, id, email, emailVerified }) : state;
    }
    case ActionTypes.UPDATE_ACTIVE_USER:
      return withAccount(state, action.update);
    case ActionTypes.EMIT_EVENT:
      return action.event === 'EMAIL_VERIFICATION_SUCCESS'
        ? withData(state, { ...state.data, emailVerified: true })
        : state;

    case ActionTypes.SIGN_UP_REQUEST:
      return { ...state, signUpLoading: true, signUpError: null, signUpSuccess: false };
    case ActionTypes.SIGN_UP_REQUEST_SUCCESS:
      return {
        ...state,
        signUpLoading: false,
        signUpSuccess: true,
        data: { ...state.data, ...action.activeUser },
      };
    case ActionTypes.SIGN_UP_REQUEST_FAILURE:
      return { ...state, signUpLoading: false, signUpError: action.error };
    case ActionTypes.LOGIN_REQUEST:
      return { ...state, loginLoading: true, loginSuccess: false, loginError: null };
    case ActionTypes.LOGIN_REQUEST_SUCCESS:
      return { ...state, loginLoading: false, loginSuccess: true, data: { ...state.data, ...action.activeUser } };
    case ActionTypes.LOGIN_REQUEST_FAILURE:
      return { ...state, loginLoading: false, loginError: action.error };
    case ActionTypes.SOCIAL_SIGN_IN_LOADING:
      return { ...state, socialSignInLoading: true, socialSignInSuccess: false, socialSignInError: null };
    case ActionTypes.SOCIAL_SIGN_IN_SUCCESS:
      return { ...state, socialSignInLoading: false, socialSignInSuccess: true };
    case ActionTypes.SOCIAL_SIGN_IN_ERROR:
      return { ...state, socialSignInLoading: false, socialSignInError: action.error };

    case ActionTypes.VIEW_AS_USER: {
      const { user } = action;
      return {
        ...state,
        data: { ...user, email: user.email ?? null },
        isViewingAsUserId: user.id,
        viewAsRestoreUser: realUser(state),
      };
    }
    case ActionTypes.VIEW_AS_COMPANY:
      return {
        ...state,
        data: { ...realUser(state), id: action.companyOwner },
        isViewingAsUserId: null,
        viewAsRestoreUser: realUser(state),
        isViewingCompany: true,
      };
    case ActionTypes.VIEW_AS_RESTORE_USER:
    case ActionTypes.VIEW_AS_COMPANY_RESTORE_USER:
      return {
        ...state,
        data: realUser(state),
        isViewingAsUserId: null,
        viewAsRestoreUser: null,
        isViewingCompany: false,
      };
    default:
      return state;
  }
}

/** Who is signed in, through however many views. */
const realUser = (state: ActiveUserState): ActiveUser => state.viewAsRestoreUser ?? state.data;

/** While a developer views the app as somebody else, news of their account only refresh the record to return to. */
function withAccount(state: ActiveUserState, account: Partial<ActiveUser>): ActiveUserState {
  const user = { ...realUser(state), ...account };
  return state.viewAsRestoreUser ? { ...state, viewAsRestoreUser: user } : withData(state, user);
}

function withData(state: ActiveUserState, data: ActiveUser): ActiveUserState {
  return { ...state, data: keepRecord(state.data, data) };
}
