import { fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { AppButton } from '../buttons/AppButton';
import { AppCenterModal } from '../dialogs/AppCenterModal';
import { ModalTextInput } from '../inputs/ModalTextInput';
import { SearchBar } from '../inputs/SearchBar';
import { renderInScreen } from '../renderInScreen';
import { FormSheet, type FormSheetFrame } from './FormSheet';
import { t } from '@/i18n';

afterEach(() => void vi.useRealTimers());

const Content = () => {
  const [text, setText] = useState('');
  return (
    <>
      <SearchBar t={t} value={text} onChangeText={setText} />
      <ModalTextInput placeholder="Name" value={text} onChangeText={setText} />
      <AppButton title="Red" />
    </>
  );
};
const Form = (frame: FormSheetFrame) => (
  <FormSheet {...frame} title="Job">
    <Content />
  </FormSheet>
);
const SmallForm = (frame: FormSheetFrame) => (
  <AppCenterModal {...frame} tapToDismiss label="Folder">
    <Content />
  </AppCenterModal>
);

const type = (name: string) => () =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value: 'a' } });
const choose = () => {
  const button = screen.getByRole('button', { name: 'Red' });
  fireEvent.pointerUp(button);
  fireEvent.click(button);
};
const look = () => void fireEvent.pointerUp(screen.getByRole('textbox', { name: 'Name' }));

test.each([
  ['a form that was only looked at', Form, look, 1],
  ['a form in which something was typed', Form, type('Name'), 0],
  ['a form in which something was chosen', Form, choose, 0],
  ['a small form in which something was typed', SmallForm, type('Name'), 0],
  ['a list that was searched', SmallForm, type('Search'), 1],
])('%s hears a click beside it or not, and always the Escape key', (_, Dialog, act, closings) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const close = vi.fn();
  renderInScreen(<Dialog visible onRequestClose={close} />);
  act();
  vi.advanceTimersByTime(1000);
  const shade = screen.getByRole('dialog').querySelectorAll('[tabindex="-1"]');
  for (const layer of shade) fireEvent.click(layer);
  expect(close).toHaveBeenCalledTimes(closings);
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(close).toHaveBeenCalledTimes(closings + 1);
});
