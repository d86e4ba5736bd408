/*
 * Types into the PIN field as a browser would and watches its two callbacks. Both mocks are shared
 * and not cleared between the tests.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { PinInput } from './PinInput';

const onChangeText = vi.fn();
const onSubmitEditing = vi.fn();
/**
 * Lets timers that are already due run, so that a submission put off to the next turn is seen.
 */
const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

test('the last digit sends the PIN once, whatever stands around the digits', async () => {
  render(<PinInput onChangeText={onChangeText} onSubmitEditing={onSubmitEditing} />);
  const type = async (value: string) => {
    fireEvent.change(screen.getByRole('textbox'), { target: { value } });
    await nextTurn();
  };
  await type('12345');
  expect(onSubmitEditing).not.toHaveBeenCalled();
  await type('PIN: ١٢٣ 456');
  await type('1234567');
  // The Arabic digits are turned into 123 and the label is dropped. The seventh digit typed
  // afterwards sends nothing more.
  expect(onSubmitEditing.mock.calls).toEqual([['123456']]);
});

test('a press on a typed digit takes it back, and all after it', () => {
  render(<PinInput onChangeText={onChangeText} onSubmitEditing={onSubmitEditing} />);
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '9876' } });
  fireEvent.click(screen.getByText('7'));
  expect(onChangeText).toHaveBeenLastCalledWith('98');
  // The focus is in the field after the press, so typing can go on from 98.
  expect(document.activeElement).toBe(screen.getByRole('textbox'));
});
