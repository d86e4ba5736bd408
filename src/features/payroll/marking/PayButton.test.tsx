import { act, fireEvent, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { PayButton } from './PayButton';

test('the second click of a double one does not take back what the first has marked', () => {
  vi.useFakeTimers();
  const onPress = vi.fn();
  const press = () => fireEvent.click(screen.getByRole('button'));
  const { rerender } = renderInScreen(<PayButton isPaid={false} loading={false} onPress={onPress} />);
  press();
  rerender(<PayButton isPaid loading={false} onPress={onPress} />);
  press();
  expect(onPress).toHaveBeenCalledTimes(1);
  act(() => void vi.advanceTimersByTime(1000));
  press();
  expect(onPress).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
