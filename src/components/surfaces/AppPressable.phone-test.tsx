import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppPressable } from './AppPressable';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const events: string[] = [];
const press = (heldFor: number) => {
  const row = screen.getByTestId('row');
  fireEvent(row, 'pressIn');
  act(() => jest.advanceTimersByTime(heldFor));
  fireEvent(row, 'pressOut');
  fireEvent.press(row);
  act(() => jest.advanceTimersByTime(1000));
  return events.splice(0);
};

test('a press held long enough runs the long press while the finger is down, and nothing when it lifts', () => {
  render(
    <AppPressable
      testID="row"
      longPressDelay={350}
      onPress={() => events.push('press')}
      onLongPress={() => events.push('long')}
    />,
  );
  expect(press(349)).toEqual(['press']);
  expect(press(350)).toEqual(['long']);
  expect(press(10)).toEqual(['press']);
});
