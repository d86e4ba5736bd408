import type { ActiveUser, Employee } from '@/domain/records/people';
import type { Failure, NoFields } from './types';

/** What the authentication service knows of a user. */
export interface SignedInUser {
  id: string;
  email: string | null;
  emailVerified: boolean;
}

interface SocialSignIn {
  provider: 'apple' | 'google';
}

export interface AccountActions {
  FIREBASE_AUTH_ACTIVE: { activeUser: SignedInUser };
  /** The user signed out. */
  FIREBASE_AUTH_INACTIVE: NoFields;
  UPDATE_ACTIVE_USER: { update: Partial<ActiveUser> };

  LOGIN_REQUEST: NoFields;
  LOGIN_REQUEST_SUCCESS: { activeUser: SignedInUser };
  LOGIN_REQUEST_FAILURE: Failure;
  SIGN_UP_REQUEST: NoFields;
  SIGN_UP_REQUEST_SUCCESS: { activeUser: SignedInUser };
  SIGN_UP_REQUEST_FAILURE: Failure;
  SOCIAL_SIGN_IN_LOADING: SocialSignIn;
  SOCIAL_SIGN_IN_SUCCESS: SocialSignIn;
  SOCIAL_SIGN_IN_ERROR: SocialSignIn & Failure;

  // Developers see the app as a member, or a company as its owner
  VIEW_AS_USER: { user: Employee };
  VIEW_AS_RESTORE_USER: NoFields;
  VIEW_AS_COMPANY: { companyOwner: string };
  VIEW_AS_COMPANY_RESTORE_USER: NoFields;
}
