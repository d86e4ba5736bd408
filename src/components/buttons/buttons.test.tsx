import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, vi } from 'vitest';
import { AppButton } from './AppButton';
import { ButtonSmall } from './ButtonSmall';
import { Icon, SvgIds } from '../icons/Icon';
import { IconButton, ModalCloseButton } from './IconButton';
import { withDebouncedPress } from '../surfaces/withDebouncedPress';

afterEach(() => void vi.useRealTimers());

test.each([
  ['AppButton', AppButton, { title: 'Save' }, { loading: 0, disabled: 0 }],
  ['ButtonSmall', ButtonSmall, { label: 'Save' }, { loading: 0, disabled: 0 }],
  ['IconButton', IconButton, { accessibilityLabel: 'Save' }, { loading: 1, disabled: 0 }],
])('%s counts the presses that it should', (_name, Button, props, expected) => {
  const pressesIn = (state: object) => {
    const onPress = vi.fn();
    const { unmount } = render(<Button {...props} {...state} onPress={onPress} />);
    fireEvent.click(screen.getByRole('button', { name: 'Save' }));
    unmount();
    return onPress.mock.calls.length;
  };
  expect(pressesIn({})).toBe(1);
  expect(pressesIn({ loading: true })).toBe(expected.loading);
  expect(pressesIn({ disabled: true })).toBe(expected.disabled);
});

test('controls that are only an icon name themselves', () => {
  render(
    <>
      <ModalCloseButton onPress={vi.fn()} />
      <Icon svgId={SvgIds.trash} onPress={vi.fn()} />
      <Icon svgId={SvgIds.camera} title="Change" onPress={vi.fn()} />
      <Icon svgId={SvgIds.camera} />
    </>,
  );
  expect(screen.getAllByRole('button').map((button) => button.getAttribute('aria-label'))).toEqual([
    'Close',
    'Delete',
    'Change',
  ]);
});

test('a guarded press stays guarded when it redraws its own button', () => {
  vi.useFakeTimers();
  const Guarded = withDebouncedPress(ButtonSmall);
  const Counter = () => {
    const [count, setCount] = useState(0);
    return <Guarded label={`Next ${count}`} onPress={() => setCount(count + 1)} />;
  };
  render(<Counter />);
  const press = () => fireEvent.click(screen.getByRole('button'));
  press();
  press();
  expect(screen.getByRole('button').textContent).toBe('Next 1');
  vi.advanceTimersByTime(300);
  press();
  expect(screen.getByRole('button').textContent).toBe('Next 2');
});
