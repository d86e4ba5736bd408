/*
 * Turns three calls on a ref into an animation: the handle sets a progress value that the player
 * shows, and a visible flag that opens or closes the box around it. Progress runs outside React's
 * state, so a request in flight causes no render for each frame.
 */
import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withRepeat, withTiming } from 'react-native-reanimated';
import { useTimingTransition } from '@/components/motion/animations';
import { AnimationPlayer } from '@/components/motion/AnimationPlayer';
import { DELIVERED_END, EmailSendingAnimation, SENDING_END } from './emailSendingAnimation';

export interface EmailLottieHandle {
  /** A request has begun. */
  playLoading: () => void;
  playSuccess: () => void;
  /** Hides the animation, for a failure or a new beginning. */
  reset: () => void;
}

interface EmailLottieProps {
  /** The side of its square. */
  size: number;
  ref?: Ref<EmailLottieHandle>;
}

const RUN = { duration: 2000 };

/** Follows a request that sends a message. Until the first one begins it takes no room. */
export function EmailLottie({ size, ref }: EmailLottieProps) {
  const [visible, setVisible] = useState(false);
  const progress = useSharedValue(0);
  useImperativeHandle(
    ref,
    () => ({
      playLoading() {
        setVisible(true);
        // -1 repeats without end, and each run starts again from where progress stood at the call,
        // which is 0 at first and after a reset.
        progress.set(withRepeat(withTiming(SENDING_END, RUN), -1));
      },
      playSuccess() {
        setVisible(true);
        // Takes the place of the endless repeat and goes on from the moment shown, say from 0.33
        // to 0.95, where it stays.
        progress.set(withTiming(DELIVERED_END, RUN));
      },
      reset() {
        setVisible(false);
        progress.set(0);
      },
    }),
    [progress],
  );

  const shown = useTimingTransition(visible);
  // The box grows while the player inside keeps its full size, so the picture is uncovered and not
  // stretched.
  const window = useAnimatedStyle(() => ({
    width: size * shown.get(),
    height: size * shown.get(),
    opacity: shown.get(),
  }));
  return (
    <Animated.View style={[styles.box, window]}>
      <AnimationPlayer
        source={EmailSendingAnimation}
        progress={progress}
        style={[styles.player, { width: size, height: size }]}
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: { alignSelf: 'center', alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  player: { position: 'absolute' },
});
