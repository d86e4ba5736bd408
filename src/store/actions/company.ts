import type { Company } from '@/domain/records/company';
import type { NoFields } from './types';

export interface CompanyActions {
  /** The active company changes; without a company the user has left it. */
  CHANGE_COMPANY: { company?: Company | null };
  /** The user signed out. */
  FIREBASE_AUTH_INACTIVE: NoFields;

  COMPANY_REQUEST_SUCCESS: { company: Company };
  COMPANY_ADD_REQUEST_SUCCESS: { company: Company };
  COMPANY_JOIN_REQUEST_SUCCESS: { company: Company };
}
