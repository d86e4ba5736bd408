import { fireEvent, render, screen } from '@testing-library/react';
import { menuPlace } from './menuPlace';
import type { OptionsModalOption } from './options';
import { OptionsList } from './OptionsList';

const window = { width: 1440, height: 900 };

test.each([
  ['beside the pointer', { x: 10, y: 10 }, { left: 15, top: 10, maxHeight: 874 }],
  [
    'upwards and to the left in the lower right quarter',
    { x: 1400, y: 800 },
    { right: 40, bottom: 100, maxHeight: 784 },
  ],
  ['inside the right edge', { x: 1439, y: 100 }, { right: 1, top: 100, maxHeight: 784 }],
])('a menu opens %s', (_name, pointer, expected) => {
  expect(menuPlace(pointer, window)).toEqual({ width: 300, ...expected });
});

test('a menu stays inside a window that is hardly wider than itself', () => {
  expect(menuPlace({ x: 150, y: 10 }, { width: 390, height: 800 })).toMatchObject({ left: 74, width: 300 });
  expect(menuPlace({ x: 250, y: 10 }, { width: 390, height: 800 })).toMatchObject({ right: 74, width: 300 });
  expect(menuPlace({ x: 250, y: 10 }, { width: 320, height: 800 })).toEqual({ top: 10, maxHeight: 774, width: 288 });
});

async function pick(option: Partial<OptionsModalOption>, closeOnPress?: boolean): Promise<string[]> {
  const steps: string[] = [];
  const { onConfirmation } = option;
  const { unmount } = render(
    <OptionsList
      options={[
        {
          value: 'delete',
          text: 'Delete',
          onPress: (value) => steps.push(`act on ${value}`),
          ...option,
          onConfirmation: onConfirmation && (() => (steps.push('ask'), onConfirmation())),
        },
      ]}
      onRequestClose={() => steps.push('close')}
      closeOnPress={closeOnPress}
    />,
  );
  fireEvent.click(screen.getByRole('menuitem', { name: 'Delete' }));
  await new Promise((resolve) => setTimeout(resolve, 40));
  unmount();
  return steps;
}

test('a pick closes the list, asks and acts, and ends with a refusal', async () => {
  expect(await pick({})).toEqual(['close', 'act on delete']);
  expect(await pick({ onConfirmation: async () => true })).toEqual(['close', 'ask', 'act on delete']);
  expect(await pick({ onConfirmation: () => false })).toEqual(['close', 'ask']);
  expect(await pick({ onConfirmation: () => Promise.reject(new Error('offline')) })).toEqual(['close', 'ask']);
  expect(await pick({}, false)).toEqual(['act on delete']);
  expect(await pick({ disabled: true })).toEqual([]);
});
