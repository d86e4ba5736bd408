import { settings } from '@/settings';

/** The attribution service; undefined without its key. */
export async function loadAppsFlyer() {
  return settings.APPSFLYER_KEY ? (await import('react-native-appsflyer')).default : undefined;
}
