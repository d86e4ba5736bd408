import { fireEvent } from '@testing-library/react';
import { vi } from 'vitest';
import { onReturn } from './onReturn';

test('a press that brings the window back is over before anything changes', () => {
  vi.useFakeTimers();
  const order: string[] = [];
  const stop = onReturn(() => order.push('return'));
  const field = document.body.appendChild(document.createElement('input'));
  field.focus();
  vi.advanceTimersByTime(2000);
  expect(order).toEqual([]);
  window.dispatchEvent(new Event('focus'));
  fireEvent.pointerDown(document.body);
  vi.advanceTimersByTime(2000);
  fireEvent.pointerUp(document.body);
  order.push('click');
  vi.advanceTimersByTime(2000);
  expect(order).toEqual(['click', 'return']);
  stop();
  vi.useRealTimers();
});
