import { record } from './recorder';
import type { ReportValues } from './reports';

/** Start it without waiting: the service may take its time, or not answer at all. */
export const logFirebaseEvent = (event: string, parameters: ReportValues = {}) =>
  record('firebaseEvent', event, parameters);
