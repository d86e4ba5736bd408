import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { StyleProp, View, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useUpdatedRef } from '../hooks/hooks';
import { KeyboardEvents, onKeyboardHide } from '../hooks/keyboardEvents';
import { calcOverlap } from './keyboardLift';
import { useDimensions } from '../theme/useDimensions';

export interface AppKeyboardAwareViewProps {
  /** While false the content stays down, or drops if it was lifted. */
  enabled?: boolean;
  /** Added to the room below the view; a negative one keeps a gap over the keyboard. */
  scrollOffset?: number;
  /** The highest line of the window that the view's top may reach. */
  minY?: number;
  onKeyboardShow?: () => void;
  onKeyboardHide?: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Moving from one field to another hides the keyboard for a moment: the content waits it out. */
const HIDE_DELAY = 100;

/** Lifts its content over the keyboard, by just as much as it takes. */
export function AppKeyboardAwareView(props: AppKeyboardAwareViewProps) {
  const { enabled = true, scrollOffset = 0, minY = 0, style, children } = props;
  const { height: windowHeight } = useDimensions();
  const keyboardHeight = useSharedValue(0);
  const keyboardVisible = useKeyboard((height) => keyboardHeight.set(height), props);
  const isLifted = enabled && keyboardVisible;
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.set(withTiming(isLifted ? 1 : 0, { duration: isLifted ? 300 : 200 }));
  }, [isLifted, progress]);

  const frame = useSharedValue({ viewTop: 0, viewHeight: 0 });
  const lift = useAnimatedStyle(() => {
    const overlap = { ...frame.get(), keyboardHeight: keyboardHeight.get(), windowHeight, scrollOffset, minY };
    return { transform: [{ translateY: -progress.get() * calcOverlap(overlap) }] };
  });

  const view = useRef<View>(null);
  const measure = () => {
    view.current?.measureInWindow((_x, top, _width, viewHeight) => {
      const overlap = { ...frame.get(), keyboardHeight: keyboardHeight.get(), windowHeight, scrollOffset, minY };
      // The window sees the view where the lift has put it.
      frame.set({ viewTop: top + progress.get() * calcOverlap(overlap), viewHeight });
    });
  };
  return (
    <Animated.View ref={view} onLayout={measure} style={[style, lift]}>
      {children}
    </Animated.View>
  );
}

type Handlers = Pick<AppKeyboardAwareViewProps, 'onKeyboardShow' | 'onKeyboardHide'>;

function useKeyboard(onHeight: (height: number) => void, handlers: Handlers): boolean {
  const [visible, setVisible] = useState(false);
  const latest = useUpdatedRef({ ...handlers, onHeight });
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const show = KeyboardEvents.addListener('keyboardWillShow', ({ height }) => {
      clearTimeout(timer);
      latest.current.onKeyboardShow?.();
      latest.current.onHeight(height);
      setVisible(true);
    });
    const stopHiding = onKeyboardHide(() => {
      latest.current.onKeyboardHide?.();
      clearTimeout(timer);
      timer = setTimeout(() => setVisible(false), HIDE_DELAY);
    });
    return () => {
      show.remove();
      stopHiding();
      clearTimeout(timer);
    };
  }, [latest]);
  return visible;
}
