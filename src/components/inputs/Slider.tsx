import { type ReactNode, useMemo, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useLayoutSize } from '../hooks/hooks';
import { AppTheme, colors } from '../theme';
import { isRTL } from '../theme/direction';

interface SliderProps {
  /** From 0 to `maximumValue`. */
  value: number;
  /** With 0 there is nothing to choose. */
  maximumValue: number;
  /** What an arrow key or a screen reader moves it by. */
  step: number;
  /** Called when a drag ends, and after a tap. */
  onSlidingComplete: (value: number) => void;
  label: string;
  valueText?: string;
  style?: StyleProp<ViewStyle>;
  /** The track. */
  children?: ReactNode;
}

/** A thumb over a track of the caller's own. */
export function Slider(props: SliderProps) {
  const { value, maximumValue, step, onSlidingComplete, label, valueText, style, children } = props;
  const { layout, handleLayout } = useLayoutSize();
  const [dragged, setDragged] = useState<number>();
  const width = layout?.width ?? 0;
  const enabled = maximumValue > 0 && width > 0;

  // A gesture, not a responder: it must win over a swipe of the screen around it.
  const drag = useMemo(() => {
    const valueAt = (x: number) => limit(((isRTL ? width - x : x) / width) * maximumValue, maximumValue);
    return Gesture.Pan()
      .runOnJS(true)
      .enabled(enabled)
      .minDistance(0)
      .onBegin(({ x }) => setDragged(valueAt(x)))
      .onUpdate(({ x }) => setDragged(valueAt(x)))
      .onTouchesUp(({ changedTouches: [touch] }) => touch && onSlidingComplete(valueAt(touch.x)))
      .onFinalize(() => setDragged(undefined));
  }, [enabled, maximumValue, onSlidingComplete, width]);

  const moveBy = (steps: number) => enabled && onSlidingComplete(limit(value + steps * step, maximumValue));
  const onKeyDown = ({ key }: { key: string }) => keySteps[key] && moveBy(keySteps[key]);
  return (
    <GestureDetector gesture={drag}>
      <View
        accessible
        role="slider"
        aria-label={label}
        aria-disabled={!enabled}
        aria-valuemin={0}
        aria-valuemax={maximumValue}
        aria-valuenow={Math.round(value)}
        aria-valuetext={valueText}
        {...(Platform.OS === 'web' ? { tabIndex: enabled ? 0 : -1, onKeyDown } : { accessibilityActions })}
        onAccessibilityAction={({ nativeEvent }) => moveBy(nativeEvent.actionName === 'increment' ? 1 : -1)}
        onLayout={handleLayout}
        style={[styles.slider, style]}
      >
        {children}
        {enabled && <View style={[styles.thumb, { start: ((dragged ?? value) / maximumValue) * width - THUMB / 2 }]} />}
      </View>
    </GestureDetector>
  );
}

const THUMB = 12;
const accessibilityActions = [{ name: 'increment' }, { name: 'decrement' }];
const keySteps: Record<string, number> = { ArrowRight: isRTL ? -1 : 1, ArrowLeft: isRTL ? 1 : -1 };
const limit = (value: number, maximum: number) => Math.min(Math.max(value, 0), maximum);

const styles = StyleSheet.create({
  slider: { justifyContent: 'center', minHeight: 36, borderRadius: THUMB / 2 },
  thumb: {
    ...AppTheme.shadow,
    position: 'absolute',
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
    backgroundColor: colors.darkGrey,
  },
});
