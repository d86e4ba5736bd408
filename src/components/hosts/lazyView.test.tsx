import { fireEvent, render, screen } from '@testing-library/react';
import { Suspense } from 'react';
import { vi } from 'vitest';
import { ErrorBoundary } from '../screen/ErrorBoundary';
import { fetchRemainingViews, lazyView } from './lazyView';
import { Text } from '../text/Text';

const restartApp = vi.hoisted(() => vi.fn(async () => {}));
vi.mock('@/services/device/restart', () => ({ restartApp }));

test('a view that was fetched ahead renders without its fallback', async () => {
  const Day = lazyView(async () => ({ Day: () => <Text>Tuesday</Text> }), 'Day');
  await fetchRemainingViews();
  render(
    <Suspense>
      <Day />
    </Suspense>,
  );
  screen.getByText('Tuesday');
});

test('after a view could not be fetched, the app starts anew when somebody tries again, and when the line is back', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const Day = lazyView(() => Promise.reject<{ Day: () => null }>(new Error('offline')), 'Day');
  render(
    <ErrorBoundary>
      <Suspense>
        <Day />
      </Suspense>
    </ErrorBoundary>,
  );
  fireEvent.click(await screen.findByRole('button', { name: 'Try Again' }));
  fireEvent(window, new Event('online'));
  expect(restartApp).toHaveBeenCalledTimes(2);
});
