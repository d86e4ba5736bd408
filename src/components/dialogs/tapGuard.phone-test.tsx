import { render } from '@testing-library/react-native';
import { DialogView } from './DialogView';
import { tapGuard } from './tapGuard';

test('the second tap of a double tap is taken from what the first has opened', () => {
  const tap = (time: number, x = 40) =>
    tapGuard.onStartShouldSetResponderCapture?.({ nativeEvent: { pageX: x, pageY: 100, timestamp: time } } as never);
  expect(tap(1000)).toBe(false);
  expect(tap(1200)).toBe(false);
  render(<DialogView active>{null}</DialogView>);
  expect([tap(1400), tap(1450, 90), tap(2000)]).toEqual([true, false, false]);
});
