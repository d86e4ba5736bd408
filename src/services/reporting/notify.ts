import { withCrashReporter } from './crashReporter';

/** Tells the crash reports of an error that was caught, once they run. */
export const notify = (error: unknown): void =>
  withCrashReporter((reporter) => reporter.notify(error instanceof Error ? error : new Error(String(error))));
