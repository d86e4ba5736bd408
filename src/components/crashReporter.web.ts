import Bugsnag from '@bugsnag/js';
import { identity } from '@/services/identity';
import { settings } from '@/settings';

export function startBugsnag(): void {
  const apiKey = settings.BUGSNAG_API_KEY;
  if (apiKey) Bugsnag.start({ apiKey, appVersion: identity.version });
}

export { Bugsnag };
