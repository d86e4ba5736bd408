import Bugsnag from '@bugsnag/react-native';

/** Tells the crash reports of an error that was caught, once they run. */
export function notify(error: unknown): void {
  if (Bugsnag.isStarted()) Bugsnag.notify(error instanceof Error ? error : new Error(String(error)));
}
