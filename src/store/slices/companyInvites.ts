/*
 * Keeps two things apart that share a slice: the invitations the user has received, with their
 * loading state, and the link of the active company. The list goes from loading to success or
 * failure, and accepting an invitation shortens it without a new request. Sign-out empties both.
 */
import type { CompanyInvite, CompanyInviteLink } from '@/domain/records/invitations';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';

export interface CompanyInvitesState {
  /** Companies that invited the user by e-mail. */
  companyInvites: CompanyInvite[];
  loading: boolean;
  loaded: boolean;
  error: string | null;
  /** The active company's own link. */
  inviteLink: CompanyInviteLink | null;
}

export const initialState: CompanyInvitesState = {
  companyInvites: [],
  loading: false,
  loaded: false,
  error: null,
  inviteLink: null,
};

/** `inviteLink` outlives a change of company: `clearCompanyRecords` empties it. */
export function companyInvites(state = initialState, action: AppAction): CompanyInvitesState {
  switch (action.type) {
    case ActionTypes.COMPANY_INVITES_LOADING:
      return { ...state, error: null, loading: true };
    case ActionTypes.COMPANY_INVITES_SUCCESS: {
      // The server answers with whatever a function returned.
      const delivered = Array.isArray(action.companyInvites) ? action.companyInvites : [];
      // An answer that is no list counts as a finished load without invitations, so `loaded` is
      // set all the same.
      return { ...state, companyInvites: delivered, loaded: true, loading: false };
    }
    case ActionTypes.COMPANY_INVITES_FAILURE:
      // The invitations from an earlier load stay in place beside the error.
      return { ...state, error: action.error, loading: false };
    case ActionTypes.COMPANY_INVITE_ACCEPTED:
      // With pins `c` and `d` in the list, accepting `d` leaves `c`.
      return { ...state, companyInvites: state.companyInvites.filter(({ pin }) => pin !== action.companyPin) };
    case ActionTypes.LOAD_COMPANY_INVITE_LINK_SUCCESS:
      return { ...state, inviteLink: action.link };
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
