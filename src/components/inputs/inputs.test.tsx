import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { vi } from 'vitest';
import { AppDropdown } from '../pickers/AppDropdown';
import { ModalTextInput } from './ModalTextInput';
import { readNumberText } from './numberText';
import { renderInScreen } from '../renderInScreen';
import { ToastProvider } from '../feedback/toast';

test.each([
  ['1,5', '1.5'],
  ['1,', '1.'],
  ['', ''],
  ['١٢٫٥', '12.5'],
  ['۷', '7'],
  ['1 234', '1234'],
  ['1 1', undefined],
  ['1,5,0', undefined],
  ['.', '0.'],
  [',', '0.'],
  ['-.', '-0.'],
  ['-', undefined],
  ['7h', undefined],
  [' ', undefined],
  ['Infinity', undefined],
  ['1e999', undefined],
])('a number field reads %j as %j', (typed, expected) => {
  expect(readNumberText(typed)).toBe(expected);
});

test('a number field keeps its text and says why when something else is typed', () => {
  const Field = () => {
    const [value, setValue] = useState('7');
    return <ModalTextInput numberInput="money" placeholder="Wage" value={value} onChangeText={setValue} />;
  };
  renderInScreen(
    <ToastProvider>
      <Field />
    </ToastProvider>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Wage' });
  fireEvent.change(field, { target: { value: '7,5' } });
  expect(field.value).toBe('7.50');
  fireEvent.change(field, { target: { value: '7.50h' } });
  expect(field.value).toBe('7.50');
  fireEvent.focus(field);
  for (const typed of ['.', '.7', '1,', '1,2', '1,20', '1,200']) {
    fireEvent.change(field, { target: { value: typed } });
    expect(field.value).toBe(typed);
  }
  fireEvent.blur(field);
  expect(field.value).toBe('1200');
  // With its comma, a key less would make 1.20 of it.
  fireEvent.focus(field);
  expect(field.value).toBe('1200');
  expect(screen.getByText('Only input numbers here')).toBeTruthy();
  // Nothing is taken out of the field for a "$", so the digits after it replace the selected number.
  field.select();
  expect([fireEvent.keyDown(field, { key: '$' }), fireEvent.keyDown(field, { key: '3' })]).toEqual([false, true]);
});

test('a field for amounts with a sign keeps the minus until its digits come', () => {
  let amount = '';
  const Field = () => {
    const [value, setValue] = useState('');
    amount = value;
    return <ModalTextInput numberInput="money" signed placeholder="Subtotal" value={value} onChangeText={setValue} />;
  };
  renderInScreen(
    <ToastProvider>
      <Field />
    </ToastProvider>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Subtotal' });
  const press = (key: string) => fireEvent.change(field, { target: { value: field.value + key } });
  fireEvent.focus(field);
  press('-');
  expect([field.value, amount]).toEqual(['-', '']);
  for (const key of '$.$50') press(key);
  expect(Number(amount)).toBe(-0.5);
  fireEvent.change(field, { target: { value: '-' } });
  fireEvent.blur(field);
  expect([field.value, amount]).toEqual(['', '']);
});

test('a field with an action is a button that names itself and its value', () => {
  const onPress = vi.fn();
  const field = (editable?: boolean) => (
    <ModalTextInput placeholder="Job" value="Mill Lane 14" editable={editable} onPress={onPress} />
  );
  const { rerender } = renderInScreen(field());
  fireEvent.click(screen.getByRole('button', { name: 'Job, Mill Lane 14' }));
  rerender(field(false));
  fireEvent.click(screen.getByRole('button'));
  expect(onPress).toHaveBeenCalledTimes(1);
});

test.each([
  ['adds a choice at the end', 'Email', [2, 1]],
  ['takes one back', 'Print', []],
])('the dropdown %s and closes in single selection', async (_name, label, expected) => {
  const onSelect = vi.fn();
  const items = [
    { label: 'Email', value: 1 },
    { label: 'Print', value: 2 },
  ];
  renderInScreen(<AppDropdown items={items} selectedValues={[2]} onSelect={onSelect} singleSelect />);
  const wait = (time: number) => act(() => new Promise((resolve) => setTimeout(resolve, time)));
  fireEvent.click(screen.getByRole('button', { name: 'Print' }));
  await wait(20);
  fireEvent.click(screen.getByRole('option', { name: label }));
  expect(onSelect).toHaveBeenCalledWith(expected);
  await wait(300);
  expect(screen.queryByRole('option')).toBeNull();
});
