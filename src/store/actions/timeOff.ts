import type { TimeOffBalance, TimeOffPolicy, TimeOffRequest } from '@/domain/records/timeOff';
import type { Entries } from './types';

export interface TimeOffActions {
  TIME_OFF_POLICIES_LOADED: { policies: Entries<TimeOffPolicy> };
  TIME_OFF_POLICY_LOADED: { policy: TimeOffPolicy };
  TIME_OFF_POLICY_DELETED: { policyId: string };
  /** By user. */
  TIME_OFF_BALANCES_LOADED: { balances: Entries<TimeOffBalance> };

  TIME_OFF_PENDING_REQUESTS_LOADED: { requests: Entries<TimeOffRequest> };
  /** The paged list, newest first. */
  TIME_OFF_REQUESTS_LOADED: { requestIds: string[]; requestCache: Entries<TimeOffRequest> };
  TIME_OFF_REQUEST_DELETED: { requestId: string };
  TIME_OFF_REQUESTS_BY_DATE_LOADED: {
    /** The request ids of every loaded day, also of those without any. */
    requestsByDate: Entries<string[]>;
    requestCache: Entries<TimeOffRequest>;
    /** Absent when the requests are those of all members. */
    userId?: string | null;
  };
}
