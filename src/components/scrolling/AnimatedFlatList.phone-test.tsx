import { act, render } from '@testing-library/react-native';
import type { PanGesture } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { AnimatedFlatList } from './AnimatedFlatList';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function pullTo(distance: number, onRefresh: () => void) {
  const screen = render(<AnimatedFlatList testID="list" data={[]} renderItem={null} onRefresh={onRefresh} />);
  act(() => fireGestureHandler<PanGesture>(getByGestureTestId('pull'), [{ absoluteY: 0 }, { absoluteY: distance }]));
  return (time: number, translateY: number) => {
    act(() => jest.advanceTimersByTime(time));
    expect(screen.getByTestId('list')).toHaveAnimatedStyle({ transform: [{ translateY }] });
  };
}

test('a pull released short of its distance settles without a refresh', () => {
  const onRefresh = jest.fn();
  const expectAfter = pullTo(99, onRefresh);
  expectAfter(500, 0);
  expect(onRefresh).not.toHaveBeenCalled();
});

test('a pull released at its distance refreshes once and springs back, even when the reload fails', () => {
  const log = jest.spyOn(console, 'error').mockImplementation(() => {});
  const onRefresh = jest.fn(() => {
    throw new Error('offline');
  });
  const expectAfter = pullTo(100, onRefresh);
  expectAfter(1000, 80);
  expectAfter(1000, 0);
  expect(onRefresh).toHaveBeenCalledTimes(1);
  log.mockRestore();
});
