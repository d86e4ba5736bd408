/*
 * Drives the email animation through its handle on fake timers, with the player mocked away. It
 * checks the box by its animated style and the picture by the progress value that the player was
 * given.
 */
import { act, render } from '@testing-library/react-native';
import { createRef } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { AnimationPlayer } from '@/components/motion/AnimationPlayer';
import { EmailLottie, type EmailLottieHandle } from './EmailLottie';

jest.mock('@/components/motion/AnimationPlayer', () => ({ AnimationPlayer: jest.fn(() => null) }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('follows a request: it loops while the message is sent, ends with a success and leaves after a failure', () => {
  const email = createRef<EmailLottieHandle>();
  const { root } = render(<EmailLottie ref={email} size={200} />);
  // Taken once from the first render and read to the end, so the component must keep the same
  // shared value across renders.
  const progress = jest.mocked(AnimationPlayer).mock.calls[0]?.[0].progress as SharedValue<number>;
  const expectAfter = (time: number, side: number, moment: number) => {
    act(() => jest.advanceTimersByTime(time));
    expect(root).toHaveAnimatedStyle({ width: side, height: side, opacity: side / 200 });
    expect(progress.get()).toBeCloseTo(moment, 1);
  };
  const step = (name: keyof EmailLottieHandle) => act(() => email.current?.[name]());

  expectAfter(0, 0, 0);
  step('playLoading');
  expectAfter(1950, 200, 0.67);
  // 1950 + 1050 ms is one and a half runs of 2000 ms, so progress is halfway to 0.67 again.
  expectAfter(1050, 200, 0.33);
  step('playSuccess');
  expectAfter(2100, 200, 0.95);
  expectAfter(3000, 200, 0.95);
  step('reset');
  expectAfter(500, 0, 0);
});
