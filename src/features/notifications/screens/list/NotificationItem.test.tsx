import { act, screen } from '@testing-library/react';
import { onTestFinished, vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { NotificationItem } from './NotificationItem';

test('a notice grows older while the list stays open', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const notice = {
    id: 'n',
    company: '1',
    title: 'New note',
    body: '',
    data: {},
    timestamp: Date.now(),
    userIds: ['ann'],
  };
  renderInScreen(<NotificationItem notice={notice} userId="ann" onPress={() => {}} onClear={() => {}} />);
  screen.getByText('a few seconds ago');
  act(() => void vi.advanceTimersByTime(5 * 60_000));
  screen.getByText('5 minutes ago');
});
