import { fireEvent, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { renderInScreen } from '@/components/renderInScreen';
import { is24Hour } from '@/domain/dates/localizedDates';
import { MinimumClockInTimeSetting } from './timeClockBlocks';

is24Hour('en-US');

test('a time chosen in the open picker outlasts a save of the settings by somebody else', () => {
  vi.useFakeTimers();
  const onChange = vi.fn();
  const setting = () => <MinimumClockInTimeSetting minimumStartTime={{ hours: 8, minutes: 0 }} onChange={onChange} />;
  const { rerender } = renderInScreen(setting());
  fireEvent.click(screen.getByRole('button', { name: /8:00am$/ }));
  fireEvent.keyDown(screen.getByRole('slider'), { key: 'ArrowUp' });
  vi.advanceTimersByTime(1000);
  rerender(setting());
  fireEvent.click(screen.getByRole('button', { name: 'Confirm' }));
  expect(onChange).toHaveBeenCalledWith({ hours: 9, minutes: 0 });
});
