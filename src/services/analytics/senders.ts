import { withCrashReporter } from '@/services/reporting/crashReporter';
import { settings } from '@/settings';
import { hasNativeFirebase } from '../firebase/nativeFirebase';
import { amplitudeSenders } from './amplitudeSenders';
import { loadAppsFlyer } from './loadAppsFlyer';
import type { Senders } from './reports';

/** A company's own server has no use for them. */
const hasFirebase = () => Boolean(settings.FIREBASE) && hasNativeFirebase();

export const senders: Senders = {
  ...amplitudeSenders,

  async firebaseEvent(event, parameters) {
    if (!hasFirebase()) return;
    const { getAnalytics, logEvent } = await import('@react-native-firebase/analytics');
    // Phones refuse hyphens, which the names of tutorial videos have.
    await logEvent(getAnalytics(), event.replaceAll('-', '_'), parameters);
  },

  async appsFlyerEvent(event, values) {
    await (await loadAppsFlyer())?.logEvent(event, values);
  },

  async crashReportUser({ id, email }) {
    withCrashReporter((reporter) => reporter.setUser(id, email ?? undefined));
    if (!hasFirebase()) return;
    const { getCrashlytics, setAttribute, setUserId } = await import('@react-native-firebase/crashlytics');
    await setUserId(getCrashlytics(), id);
    await setAttribute(getCrashlytics(), 'email', email ?? '');
  },

  async crashReportCompany({ pin, name }) {
    withCrashReporter((reporter) => reporter.addMetadata('company', { pin, name }));
    if (!hasFirebase()) return;
    const { getCrashlytics, setAttribute } = await import('@react-native-firebase/crashlytics');
    await setAttribute(getCrashlytics(), 'companyPin', pin);
    await setAttribute(getCrashlytics(), 'companyName', name);
  },
};
