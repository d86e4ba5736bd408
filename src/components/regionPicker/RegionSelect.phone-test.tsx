/*
 * Plays a press on a flag, a drag and a second press through the phone's scroll events, and after
 * each asks "Done" which region the picker holds.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ScrollView } from 'react-native';
import { RegionSelect } from './RegionSelect';
import { ITEM_HEIGHT } from './wheel';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a drag takes the wheel from the row that was pressed before', () => {
  const onRegionSelect = jest.fn();
  render(<RegionSelect locale="US" onRegionSelect={onRegionSelect} onCancel={jest.fn()} t={(key) => key} />);
  const wheel = screen.UNSAFE_getByType(ScrollView);
  // The mock gathers the calls of all three rounds, so only the last one belongs to this press on
  // "Done".
  const choose = () => {
    act(() => jest.advanceTimersByTime(100));
    fireEvent.press(screen.getByRole('button', { name: 'common:done' }));
    return onRegionSelect.mock.lastCall;
  };
  const press = () => fireEvent.press(screen.getByLabelText('Uruguay'));

  press();
  expect(choose()).toEqual(['UY', 'UYU']);
  // This drops the target that the press has set. With it, "Done" would still answer Uruguay,
  // whatever the offset.
  fireEvent(wheel, 'scrollBeginDrag');
  fireEvent.scroll(wheel, { nativeEvent: { contentOffset: { y: 183 * ITEM_HEIGHT } } });
  fireEvent(wheel, 'momentumScrollEnd');
  expect(choose()).toEqual(['GB', 'GBP']);
  press();
  expect(choose()).toEqual(['UY', 'UYU']);
});
