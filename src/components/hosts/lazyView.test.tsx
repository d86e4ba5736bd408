import { fireEvent, render, screen } from '@testing-library/react';
import { Suspense } from 'react';
import { vi } from 'vitest';
import { ErrorBoundary } from '../screen/ErrorBoundary';
import { fetchRemainingViews, lazyView } from './lazyView';
import { Text } from '../text/Text';

const restartApp = vi.hoisted(() => vi.fn(async () => {}));
vi.mock('@/services/device/restart', () => ({ restartApp }));

test('a view that could not be fetched is fetched anew when the line is back, and by a new start when somebody tries again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const load = vi.fn(async () => ({ Day: () => <Text>Monday</Text> }));
  const offline = new Error('offline');
  load.mockRejectedValueOnce(offline).mockRejectedValueOnce(offline);
  const Day = lazyView(load, 'Day');
  render(
    <ErrorBoundary>
      <Suspense>
        <Day />
      </Suspense>
    </ErrorBoundary>,
  );
  await screen.findByText(/check your internet connection/);
  fireEvent.click(screen.getByRole('button', { name: 'Try Again' }));
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(2));
  expect(restartApp).not.toHaveBeenCalled();
  online.mockReturnValue(true);
  fireEvent.click(await screen.findByRole('button', { name: 'Try Again' }));
  expect(restartApp).toHaveBeenCalledTimes(1);
  fireEvent(window, new Event('online'));
  await screen.findByText('Monday');
});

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
