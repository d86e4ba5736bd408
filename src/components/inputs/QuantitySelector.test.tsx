import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, vi } from 'vitest';
import { QuantitySelector } from './QuantitySelector';

afterEach(() => void vi.useRealTimers());

test('the stepper goes on while it is held and stops when it goes away', () => {
  vi.useFakeTimers();
  let value = 8;
  const stepper = () => <QuantitySelector text={value} onChange={(next) => (value = next(value))} />;
  const { unmount } = render(stepper());
  const minus = screen.getByRole('button', { name: 'Remove' });
  fireEvent.click(minus);
  expect(value).toBe(7);
  fireEvent.mouseDown(minus, { button: 0, buttons: 1 });
  act(() => void vi.advanceTimersByTime(199));
  expect(value).toBe(7);
  act(() => void vi.advanceTimersByTime(400));
  expect(value).toBeLessThan(5);
  unmount();
  const left = value;
  vi.advanceTimersByTime(400);
  expect(value).toBe(left);
});
