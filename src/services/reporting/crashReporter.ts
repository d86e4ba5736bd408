import Bugsnag from '@bugsnag/react-native';

/** The key stands in the phones' own configuration; a build without one runs without reports. */
export function startCrashReporter(): void {
  try {
    Bugsnag.start();
  } catch {
    // There is no key.
  }
}

/** Hands over the reporter where it runs. */
export function withCrashReporter(use: (reporter: typeof Bugsnag) => void): void {
  if (Bugsnag.isStarted()) use(Bugsnag);
}
