import { settings } from '@/settings';
import { loadAppsFlyer } from './loadAppsFlyer';
import { record } from './recorder';
import type { ReportValues } from './reports';

export const logAppsFlyerEvent = (event: string, values: ReportValues) => record('appsFlyerEvent', event, values);

/** What the attribution service found out about the link that opened the app. */
export interface AttributionLink {
  deepLinkStatus?: string;
  data?: Record<string, unknown> | null;
}

/** Call it after `onAppsFlyerLink`: the link that opened the app is reported once, at the start. */
export async function initAppsFlyer(): Promise<void> {
  try {
    const appsFlyer = await loadAppsFlyer();
    await appsFlyer?.initSdk({
      devKey: settings.APPSFLYER_KEY,
      appId: settings.APP_STORE_ID,
      isDebug: false,
      onDeepLinkListener: true,
    });
  } catch {
    // The app goes on without attribution.
  }
}

/** Returns the function that ends it. */
export function onAppsFlyerLink(handle: (link: AttributionLink) => void): () => void {
  let isStopped = false;
  let remove: (() => void) | undefined;
  const listen = async () => {
    const appsFlyer = await loadAppsFlyer();
    if (!isStopped) remove = appsFlyer?.onDeepLink(handle);
  };
  listen().catch(() => {});
  return () => {
    isStopped = true;
    remove?.();
  };
}

/** This device's id at the attribution service; null without the service, fails when it fails. */
export async function getAppsFlyerId(): Promise<string | null> {
  const appsFlyer = await loadAppsFlyer();
  if (!appsFlyer) return null;
  return new Promise((resolve, reject) => {
    appsFlyer.getAppsFlyerUID((error, id) => (error ? reject(error) : resolve(id)));
  });
}
