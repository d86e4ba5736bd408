import { hideAsync } from 'expo-splash-screen';
import { Component, type ErrorInfo, type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { ErrorIllustration } from '@/components/icons/illustrations/ErrorIllustration';
import { restartApp } from '@/services/device/restart';
import { startCrashReporter, withCrashReporter } from '@/services/reporting/crashReporter';
import { notify } from '@/services/reporting/notify';
import { setCrashReporter } from '@/store/crashReports';
import { AppButton } from '../buttons/AppButton';
import { forgetFailedViews, hasFailedView } from '../hosts/lazyView';
import { ScrollView } from '../scrolling/ScrollView';
import { Text } from '../text/Text';
import { AppTheme, colors, DEVICE_WIDTH, spacing } from '../theme';

// This loads before anything is drawn, so that the first failure is reported already.
startCrashReporter();
setCrashReporter(notify);

/** Shows an error page in the place of its children when one of them cannot be drawn. */
export class ErrorBoundary extends Component<{ children?: ReactNode }, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError = () => ({ failed: true });

  override componentDidCatch(error: unknown, info: ErrorInfo): void {
    report(error, info);
  }

  override render(): ReactNode {
    if (!this.state.failed) return this.props.children;
    return <ErrorView onRetry={this.retry} onOnline={this.drawAgain} />;
  }

  private readonly retry = (): void => {
    // Without a connection, the browser would lose the rest of the app too.
    if (hasFailedView() && globalThis.navigator?.onLine) void restartApp();
    else this.drawAgain();
  };

  private readonly drawAgain = (): void => {
    forgetFailedViews();
    this.setState({ failed: false });
  };
}

function report(error: unknown, { componentStack }: ErrorInfo): void {
  withCrashReporter((reporter) =>
    reporter.notify(error instanceof Error ? error : new Error(String(error)), (event) => {
      event.severity = 'error';
      event.unhandled = true;
      event.addMetadata('react', { componentStack: componentStack?.trim().replace(/\s*\n\s*/g, '\n') });
    }),
  );
}

/** In English only: the translations may be what failed. */
function ErrorView({ onRetry, onOnline }: { onRetry: () => void; onOnline: () => void }) {
  const [isUnfetched] = useState(hasFailedView);
  // What fails while the app starts would stay behind the phone's splash screen.
  useEffect(() => void hideAsync().catch(() => undefined), []);
  // In a browser, the page may only have lacked a connection to be fetched over, which can be back at once.
  useLayoutEffect(() => {
    globalThis.addEventListener?.('online', onOnline);
    return () => globalThis.removeEventListener?.('online', onOnline);
  }, [onOnline]);
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.content}>
      <Text role="alert" style={[AppTheme.titleExtraLarge, AppTheme.centerText]}>
        Oops... Looks like something went wrong.
      </Text>
      <ErrorIllustration width={PICTURE_SIZE} height={PICTURE_SIZE} />
      <Text style={[AppTheme.textMedium, AppTheme.centerText]}>{isUnfetched ? UNFETCHED : FAILED}</Text>
      <AppButton highlighted title="Try Again" onPress={onRetry} style={styles.button} />
    </ScrollView>
  );
}

const FAILED = 'Our team has been notified. Please try again.';
const UNFETCHED = 'This page could not be loaded. Please check your internet connection and try again.';
const PICTURE_SIZE = Math.min(0.6 * DEVICE_WIDTH, 350);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing('xl'),
    padding: spacing('xl'),
  },
  button: { maxWidth: 400 },
});
