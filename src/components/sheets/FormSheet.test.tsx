import { fireEvent, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { renderInScreen } from '../renderInScreen';
import { FormSheet } from './FormSheet';

test('a form whose Save waits cannot be left until it has begun', () => {
  const close = vi.fn();
  const form = (waiting: boolean) => (
    <FormSheet visible title="Job" waiting={waiting} onRequestClose={close} onSave={() => {}}>
      {null}
    </FormSheet>
  );
  const leave = () => {
    fireEvent.click(screen.getByRole('button', { name: 'Close' }));
    fireEvent.keyDown(document, { key: 'Escape' });
    return close.mock.calls.length;
  };
  const { rerender } = renderInScreen(form(true));
  expect(leave()).toBe(0);
  rerender(form(false));
  expect(leave()).toBe(2);
});
