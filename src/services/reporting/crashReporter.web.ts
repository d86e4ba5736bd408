import type Bugsnag from '@bugsnag/js';
import { settings } from '@/settings';
import { identity } from './identity';

type Reporter = typeof Bugsnag;

let loading: Promise<Reporter> | undefined;

/** Fetched beside the page, and only where there is a key. */
export function startCrashReporter(): void {
  const apiKey = settings.BUGSNAG_API_KEY;
  if (!apiKey) return;
  loading = import('@bugsnag/js').then(({ default: reporter }) => {
    reporter.start({ apiKey, appVersion: identity.version });
    return reporter;
  });
}

/** Hands over the reporter once it runs. */
export function withCrashReporter(use: (reporter: Reporter) => void): void {
  // A reporter that cannot be fetched must not fail anybody.
  loading?.then(use).catch(() => {});
}
