import type { Failure, NoFields } from './types';

/** The developers' view of how companies use the app. */
export interface AnalyticsActions {
  ANALYTICS_REQUEST: NoFields;
  ANALYTICS_REQUEST_SUCCESS: { analytics: CompanyAnalytic[] };
  ANALYTICS_REQUEST_FAILURE: Failure;
  SINGLE_ANALYTIC_REQUEST: { id: string };
  SINGLE_ANALYTIC_REQUEST_SUCCESS: { analytic: CompanyAnalytic };
  SINGLE_ANALYTIC_REQUEST_FAILURE: Failure;
  SET_CURRENT_ANALYTIC: { analytic: CompanyAnalytic };
}

/** One company's usage, as the server counts it. Older records lack fields. */
export interface CompanyAnalytic {
  pin: string;
  name?: string;
  /** User id. */
  owner: string;
  /** When the company was created. */
  initDate?: string;
  /** Time of the last activity. */
  lastActive?: string;
  platform?: string;
  /** The app's version used last. */
  version?: string;
  usage?: number;
}
