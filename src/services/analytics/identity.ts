import { record } from './recorder';

// Who uses the app, for product analytics and crash reports. Start these without waiting.

/** Starts product analytics; the first event would, too. */
export const startAmplitude = () => record('amplitudeStart');

export const setAmplitudeAttributes = (userId: string) => record('amplitudeUser', userId);

interface CompanyIdentity {
  pin: string;
  name: string;
  position: 'owner' | 'admin' | 'worker';
}

export const identifyCompany = ({ pin, name, position }: CompanyIdentity) =>
  record('amplitudeUserProperties', { 'company id': pin, 'company name': name, position });

/** The variants of experiments that the user sees, by property name. */
export const setExperiments = (properties: Record<string, string>) => record('amplitudeUserProperties', properties);

export const setUserCrashReportAttributes = (user: { id: string; email: string | null }) =>
  record('crashReportUser', { id: user.id, email: user.email });

/** Crashes are told with the company in which they happened. */
export async function setCompanyCrashReportAttributes({ pin, name }: { pin: string; name: string }): Promise<void> {
  if (pin) await record('crashReportCompany', { pin, name });
}
