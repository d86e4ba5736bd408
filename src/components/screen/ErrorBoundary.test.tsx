import type { Event, OnErrorCallback } from '@bugsnag/js';
import { fireEvent, render, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { ErrorBoundary } from './ErrorBoundary';
import { Text } from '../text/Text';

const sent = vi.hoisted((): unknown[] => []);
// The browser's reporter runs on a key, which a test has no use for.
vi.mock('@/services/reporting/crashReporter', () => ({
  startCrashReporter: () => {},
  withCrashReporter: (use: (reporter: object) => void) =>
    use({
      notify: (error: unknown, onError: OnErrorCallback) => {
        const event = { error, addMetadata: (tab: string, values: object) => Object.assign(event, { [tab]: values }) };
        void onError(event as unknown as Event, () => {});
        sent.push(event);
      },
    }),
}));

test('a screen that fails is reported once and can be tried again, while the one beside it stays', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});

  let broken = true;
  const failure = new Error('no record');
  const Day = ({ title }: { title: string }) => {
    if (broken) throw failure;
    return <Text>{title}</Text>;
  };
  render(
    <>
      <ErrorBoundary>
        <Day title="Monday" />
      </ErrorBoundary>
      <Text>Tabs</Text>
    </>,
  );
  expect(screen.getByText('Tabs')).toBeTruthy();
  expect(sent).toEqual([
    expect.objectContaining({
      error: failure,
      severity: 'error',
      unhandled: true,
      react: { componentStack: expect.stringMatching(/^at \S.*\nat \S/) },
    }),
  ]);

  broken = false;
  fireEvent.click(screen.getByRole('button', { name: 'Try Again' }));
  expect(screen.getByText('Monday')).toBeTruthy();
  expect(sent).toHaveLength(1);
});
