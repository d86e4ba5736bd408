import type { Types } from '@amplitude/analytics-react-native';

export type ReportValues = Record<string, unknown>;

/** What the app tells outside services, with the values that each report takes. */
export interface Reports {
  amplitudeStart: [];
  amplitudeEvent: [event: string, properties?: ReportValues, options?: Types.EventOptions];
  amplitudeUser: [userId: string];
  amplitudeUserProperties: [properties: Record<string, string>];
  firebaseEvent: [event: string, parameters: ReportValues];
  appsFlyerEvent: [event: string, values: ReportValues];
  crashReportUser: [user: { id: string; email: string | null }];
  crashReportCompany: [company: { pin: string; name: string }];
}

/** Each sends nothing without the key of its service. */
export type Senders = { [Kind in keyof Reports]: (...values: Reports[Kind]) => Promise<unknown> };
