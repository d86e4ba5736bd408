import type { Company, Parting } from '@/domain/records/company';
import type { CompanyInvite, CompanyInviteLink } from '@/domain/records/invitations';
import type { Failure, NoFields } from './types';

/** Only the fields that were written. */
interface CompanyChanges {
  company: Partial<Company>;
}

export interface CompanyActions {
  // Entering and leaving: first the choice, then the change
  /** Null leaves the company. */
  SET_COMPANY_ACTIVE: { companyPin: string | null; company?: Company | null };
  /** The active company changes; without a company the user has left it. */
  CHANGE_COMPANY: { company?: Company | null };

  // The active company
  COMPANY_REQUEST: { id: string };
  COMPANY_REQUEST_SUCCESS: { company: Company };
  COMPANY_REQUEST_FAILURE: Failure;
  COMPANY_ADD_REQUEST: { company: Company };
  COMPANY_ADD_REQUEST_SUCCESS: { company: Company };
  COMPANY_ADD_REQUEST_FAILURE: Failure;
  COMPANY_JOIN_REQUEST: NoFields;
  COMPANY_JOIN_REQUEST_SUCCESS: { company: Company };
  COMPANY_JOIN_REQUEST_FAILURE: Failure;
  COMPANY_UPDATE_REQUEST: NoFields;
  COMPANY_UPDATE_REQUEST_SUCCESS: CompanyChanges;
  COMPANY_UPDATE_REQUEST_FAILURE: Failure;
  COMPANY_UPDATE_FEATURES: NoFields;
  COMPANY_UPDATE_FEATURES_SUCCESS: CompanyChanges;
  COMPANY_UPDATE_FEATURES_FAILURE: Failure;
  /** Shows before it is written. */
  SET_GPS_SETTING: { enabled: boolean };
  SET_GPS_SETTING_FAILURE: Failure;
  COMPANY_INTERESTS_SELECTED: { interests: string[] };
  WELCOME_OWNER: { welcomeOwner: boolean };

  // The companies that the user may enter, by pin
  USERS_COMPANIES_LOADING: NoFields;
  USERS_COMPANIES_LOADED: { companies: Record<string, Company> };
  PARTING_LOADED: { parting: Parting | null };
  USERS_COMPANIES_ERROR: Failure;

  // Invitations of the user, and the active company's link
  COMPANY_INVITES_LOADING: NoFields;
  COMPANY_INVITES_SUCCESS: { companyInvites: CompanyInvite[] };
  COMPANY_INVITES_FAILURE: Failure;
  COMPANY_INVITE_ACCEPTED: { companyPin: string };
  LOAD_COMPANY_INVITE_LINK_SUCCESS: { link: CompanyInviteLink | null };
}
