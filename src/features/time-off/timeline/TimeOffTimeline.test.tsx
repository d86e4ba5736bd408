import { act, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { t } from '@/i18n';
import { createStore } from '@/store/createStore';
import { seenBy } from '@/store/selectors/seenBy';
import { TimeOffTimeline } from './TimeOffTimeline';

vi.mock('../listeners/timeline', () => ({ listenToTimeline: () => () => () => {} }));
vi.mock('@/features/onboarding/views', () => ({ EmptyListTutorial: ({ message }: { message: string }) => message }));

test('the timeline is not called empty before the leave of its period has arrived', () => {
  const store = createStore(seenBy('olga'));
  const range = { start: '2024-03-01', end: '2024-03-31' };
  renderInScreen(
    <Provider store={store}>
      <TimeOffTimeline initialDateRange={range} onRequestPress={vi.fn()} />
    </Provider>,
  );
  expect(screen.queryByText(t('timeOff:empty_timeline'))).toBeNull();
  act(() => void store.dispatch({ type: 'RANGE_ARRIVED', range: { ...range, records: 'leave' } }));
  expect(screen.getByText(t('timeOff:empty_timeline'))).toBeTruthy();
});
