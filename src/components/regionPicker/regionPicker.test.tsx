/*
 * Opens the picker from the field that owns it, as somebody in a browser would, and follows a
 * choice to the owner's callback and to the closing of the dialog. Timers are real here, so each
 * test has to wait for the dialog to come and go.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { vi } from 'vitest';
import { t } from '@/i18n';
import { renderInScreen } from '../renderInScreen';
import { LocalizationSelect } from './LocalizationSelect';
import { ITEM_HEIGHT } from './wheel';

const button = (name: string) => screen.getByRole('button', { name });
const wait = (time: number) => act(() => new Promise((resolve) => setTimeout(resolve, time)));

async function openPicker() {
  const onRegionSelect = vi.fn();
  renderInScreen(<LocalizationSelect locale="US" onRegionSelect={onRegionSelect} t={t} />);
  fireEvent.click(button('Region, US'));
  await wait(20);
  return onRegionSelect;
}
const search = (text: string) => fireEvent.change(screen.getByRole('combobox'), { target: { value: text } });

// Each row holds the end of the test's name, what is done in the open picker, and the arguments
// that the callback must get.
test.each([
  ['as it opens', () => {}, ['US', 'USD']],
  ['after a search', () => search('ger'), ['DE', 'EUR']],
  ['after a press on a flag', () => fireEvent.click(screen.getByRole('option', { name: 'Uruguay' })), ['UY', 'UYU']],
  ['after keys', () => fireEvent.keyDown(screen.getByRole('combobox'), { key: 'ArrowDown' }), ['UY', 'UYU']],
  [
    'while the wheel still turns',
    () => {
      search('uni');
      const wheel = screen.getByRole('listbox');
      // The search has sent the wheel to row 0, and the wheel event lets go of that target. From
      // then on the offset decides: 84 + 10 = 94, and 94 / 84 rounds to row 1, the United Kingdom.
      fireEvent.wheel(wheel);
      wheel.scrollTop = ITEM_HEIGHT + 10;
      fireEvent.scroll(wheel);
    },
    ['GB', 'GBP'],
  ],
])('"Done" hands back region and currency %s and closes the picker', async (_name, use, expected) => {
  const onRegionSelect = await openPicker();
  act(use);
  fireEvent.click(button('Done'));
  // The whole list of calls is compared, so a second call would fail too.
  expect(onRegionSelect.mock.calls).toEqual([expected]);
  await wait(300);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('without a match "Done" does nothing, and "Cancel" closes without a choice', async () => {
  const onRegionSelect = await openPicker();
  search('xyz');
  expect(screen.getByRole('status').textContent).toBe('No results');
  fireEvent.click(button('Done'));
  await wait(300);
  // Finding this button also proves that "Done" has left the picker open.
  fireEvent.click(button('Cancel'));
  await wait(300);
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(onRegionSelect).not.toHaveBeenCalled();
});
