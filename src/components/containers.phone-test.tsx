import { act, render } from '@testing-library/react-native';
import { createRef } from 'react';
import { Dimensions } from 'react-native';
import { KeyboardEvents } from 'react-native-keyboard-controller';
import { AppKeyboardAwareView } from './keyboard/AppKeyboardAwareView';
import { FadeView, type FadeViewHandle } from './motion/FadeView';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const pass = (time: number) => act(() => jest.advanceTimersByTime(time));

test('content rises over the keyboard, waits out a change of field and drops when it is switched off', () => {
  const addListener = jest.mocked(KeyboardEvents.addListener);
  // A view without a layout, right at the window's bottom.
  const form = (enabled: boolean) => (
    <AppKeyboardAwareView enabled={enabled} scrollOffset={-Dimensions.get('window').height} minY={-1000}>
      Form
    </AppKeyboardAwareView>
  );
  const { rerender, root } = render(form(true));
  const keyboard = (name: string) => {
    const [, listener] = addListener.mock.calls.find(([event]) => event === name) ?? [];
    act(() => listener?.({ height: 300, duration: 0, timestamp: 0, target: 0, type: 'default', appearance: 'light' }));
  };
  const expectAfter = (time: number, translateY: number) => {
    pass(time);
    expect(root).toHaveAnimatedStyle({ transform: [{ translateY }] });
  };

  keyboard('keyboardWillShow');
  expectAfter(400, -300);
  keyboard('keyboardWillHide');
  pass(90);
  keyboard('keyboardWillShow');
  expectAfter(400, -300);
  rerender(form(false));
  expectAfter(250, -0);
  rerender(form(true));
  expectAfter(400, -300);
  keyboard('keyboardWillHide');
  pass(100);
  expectAfter(250, -0);
});

test('a view tells that it has faded out, but not when it was turned around', () => {
  const handle = createRef<FadeViewHandle>();
  const onFadeOut = jest.fn();
  const { root } = render(<FadeView ref={handle} onFadeOut={onFadeOut} />);
  const expectAfter = (time: number, opacity: number, calls: number) => {
    pass(time);
    expect(root).toHaveAnimatedStyle({ opacity });
    expect(onFadeOut).toHaveBeenCalledTimes(calls);
  };
  expectAfter(0, 0, 0);
  expectAfter(400, 1, 0);
  handle.current?.fadeOut();
  pass(100);
  handle.current?.fadeIn();
  expectAfter(400, 1, 0);
  handle.current?.fadeOut();
  pass(150);
  handle.current?.fadeOut();
  expectAfter(100, 0, 1);
});
