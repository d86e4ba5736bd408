import { act, fireEvent, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { PayButton } from './PayButton';

test.each([
  ['at once', 0],
  ['on a slow line', 3000],
])('who presses again as "Paid" appears %s does not take the payment back', (_, wait) => {
  vi.useFakeTimers();
  const onPress = vi.fn();
  const pressAfter = (ms: number) => {
    act(() => void vi.advanceTimersByTime(ms));
    fireEvent.click(screen.getByRole('button'));
  };
  const { rerender } = renderInScreen(<PayButton isPaid={false} loading={false} onPress={onPress} />);
  pressAfter(0);
  // The mark may show before its write has ended.
  rerender(<PayButton isPaid loading onPress={onPress} />);
  pressAfter(wait);
  rerender(<PayButton isPaid loading={false} onPress={onPress} />);
  pressAfter(0);
  pressAfter(1500);
  expect(onPress).toHaveBeenCalledTimes(1);
  pressAfter(1000);
  expect(onPress).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
