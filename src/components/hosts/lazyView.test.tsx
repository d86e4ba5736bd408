import { fireEvent, render, screen } from '@testing-library/react';
import { Suspense } from 'react';
import { vi } from 'vitest';
import { ErrorBoundary } from '../screen/ErrorBoundary';
import { fetchRemainingViews, lazyView } from './lazyView';
import { Text } from '../text/Text';

test('a view that could not be fetched is fetched anew when somebody tries again, and when the line is back', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const load = vi.fn(async () => ({ Day: () => <Text>Monday</Text> }));
  load.mockRejectedValueOnce(new Error('offline')).mockRejectedValueOnce(new Error('offline'));
  const Day = lazyView(load, 'Day');
  render(
    <ErrorBoundary>
      <Suspense>
        <Day />
      </Suspense>
    </ErrorBoundary>,
  );
  fireEvent.click(await screen.findByRole('button', { name: 'Try Again' }));
  await screen.findByRole('button', { name: 'Try Again' });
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
