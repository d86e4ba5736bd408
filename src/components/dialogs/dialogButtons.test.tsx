import { fireEvent, render, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { ConfirmCancelButtons } from './dialogButtons';
import { ModalLayer } from '../hosts/ModalLayer';
import { TextInput } from '../inputs/TextInput';

const pressEnter = (target: Element = document.body, init: KeyboardEventInit = {}) => {
  fireEvent.keyDown(target, { key: 'Enter', ...init });
  fireEvent.keyUp(target, { key: 'Enter' });
};

test('Enter confirms the topmost dialog alone, until it closes', () => {
  const below = vi.fn();
  const above = vi.fn();
  const dialogs = (open: boolean) => (
    <>
      <ModalLayer active>
        <ConfirmCancelButtons onConfirm={below} />
      </ModalLayer>
      <ModalLayer active={open}>
        <ConfirmCancelButtons onConfirm={above} />
      </ModalLayer>
    </>
  );
  const { rerender } = render(dialogs(true));
  pressEnter();
  expect([below, above].map((confirm) => confirm.mock.calls.length)).toEqual([0, 1]);
  rerender(dialogs(false));
  pressEnter();
  expect([below, above].map((confirm) => confirm.mock.calls.length)).toEqual([1, 1]);
});

test.each([
  ['while saving', { loading: true }, () => pressEnter()],
  ['while disabled', { confirmDisabled: true }, () => pressEnter()],
  ['from a text of several lines', {}, () => pressEnter(screen.getByPlaceholderText('Notes'))],
  ['while a word is composed', {}, () => pressEnter(screen.getByPlaceholderText('Name'), { isComposing: true })],
  ['on another button', {}, () => pressEnter(screen.getByRole('button', { name: 'Cancel' }))],
  ['begun before the dialog opened', {}, () => fireEvent.keyUp(document.body, { key: 'Enter' })],
])('Enter does not confirm %s', (_name, props, press) => {
  const onConfirm = vi.fn();
  render(
    <>
      <TextInput placeholder="Name" />
      <TextInput placeholder="Notes" multiline />
      <ConfirmCancelButtons onCancel={vi.fn()} onConfirm={onConfirm} {...props} />
    </>,
  );
  press();
  expect(onConfirm).not.toHaveBeenCalled();
});

test('Enter confirms from a field of one line', () => {
  const onConfirm = vi.fn();
  render(
    <>
      <TextInput placeholder="Name" />
      <ConfirmCancelButtons onConfirm={onConfirm} />
    </>,
  );
  pressEnter(screen.getByPlaceholderText('Name'));
  expect(onConfirm).toHaveBeenCalledTimes(1);
});
