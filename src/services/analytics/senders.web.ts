import { withCrashReporter } from '@/services/reporting/crashReporter';
import { settings } from '@/settings';
import { amplitudeSenders } from './amplitudeSenders';
import type { Senders } from './reports';

export const senders: Senders = {
  ...amplitudeSenders,

  async firebaseEvent(event, parameters) {
    if (!settings.FIREBASE?.measurementId) return;
    const [{ getAnalytics, isSupported, logEvent }, { firebaseApp }] = await Promise.all([
      import('firebase/analytics'),
      import('@/services/firebase/app'),
    ]);
    if (await isSupported()) logEvent(getAnalytics(firebaseApp()), event, parameters);
  },

  // Attribution measures installs, and browsers have none.
  async appsFlyerEvent() {},

  async crashReportUser({ id, email }) {
    withCrashReporter((reporter) => reporter.setUser(id, email ?? undefined));
  },

  async crashReportCompany({ pin, name }) {
    withCrashReporter((reporter) => reporter.addMetadata('company', { pin, name }));
  },
};
