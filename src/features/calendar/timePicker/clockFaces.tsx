/*
 * Draws the numbers of the clock's two faces and the fade between them. The faces work out a value
 * for each of the twelve marks, and `ClockNumber` places it around the centre and highlights the
 * one that is covered. Both faces stay mounted on top of each other, and `AnimatedClockSwitcher`
 * changes only their opacity and scale. The hour face also depends on the half of the day from
 * `DisplayModeContext`.
 */
import { memo, type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useTimingTransition } from '@/components/motion/animations';
import { Text } from '@/components/text/Text';
import { AppTheme, fontWeightStyle } from '@/components/theme';
import { circleSize, type ClockType, clockTypes, coversMinuteMark, getMarkOffset } from './clockMaths';
import { DisplayModeContext } from './DisplayModeContext';
import { useTextColorOnPrimary } from './entryColors';

/**
 * Distances from the centre, at 0.4 and 0.25 of `circleSize`. Both are below half of it, so the
 * numbers sit inside the circle.
 */
export const OUTER_RADIUS = circleSize / 2.5;
export const INNER_RADIUS = circleSize / 4;
const MARKS = Array.from({ length: 12 }, (_, index) => index + 1);

export const AnalogClockHours = memo(function AnalogClockHours(props: { hours: number; is24Hour: boolean }) {
  const { hours, is24Hour } = props;
  // `memo` compares props only; a change of the context still draws the hours again.
  const { mode } = use(DisplayModeContext);
  // In the morning of a 12-hour clock the top mark has the value 0, so that it is covered at hour
  // 0. It is shown as "00".
  const outer = MARKS.map((mark) => (mark === 12 && !is24Hour && mode === 'AM' ? 0 : mark));
  // The inner ring runs from 13 at the first mark to 23, and 24 % 24 puts 0 at the top. These
  // values also serve as marks, so `getMarkOffset` must give 13 the angle of 1, and 0 that of 12.
  const inner = is24Hour ? MARKS.map((mark) => (mark + 12) % 24) : [];
  return (
    <>
      {outer.map((value) => (
        <ClockNumber key={value} value={value} mark={value} covered={value === hours} />
      ))}
      {inner.map((value) => (
        <ClockNumber key={value} inner value={value} mark={value} covered={value === hours} />
      ))}
    </>
  );
});

export const AnalogClockMinutes = memo(function AnalogClockMinutes({ minutes }: { minutes: number }) {
  return MARKS.map((mark) => {
    // Mark 3 is minute 15; mark 12 would be 60 and wraps to 0.
    const value = (mark * 5) % 60;
    return <ClockNumber key={mark} value={value} mark={mark} covered={coversMinuteMark(minutes, value)} />;
  });
});

/** Fades from one face to the other. */
export function AnimatedClockSwitcher(props: { focused: ClockType; hours: ReactNode; minutes: ReactNode }) {
  // Runs between 1 for the hours and 0 for the minutes. Halfway, both faces have opacity 0.5 and
  // scale 0.975.
  const shown = useTimingTransition(props.focused === clockTypes.hours, { duration: 250 });
  const hoursStyle = useAnimatedStyle(() => ({
    opacity: shown.get(),
    transform: [{ scale: 0.95 + 0.05 * shown.get() }],
  }));
  const minutesStyle = useAnimatedStyle(() => ({
    opacity: 1 - shown.get(),
    transform: [{ scale: 1 - 0.05 * shown.get() }],
  }));
  return (
    <>
      <Animated.View style={[StyleSheet.absoluteFill, hoursStyle]}>{props.hours}</Animated.View>
      <Animated.View style={[StyleSheet.absoluteFill, minutesStyle]}>{props.minutes}</Animated.View>
    </>
  );
}

/** Placed by a transform, which no direction of writing mirrors. */
function ClockNumber(props: { value: number; mark: number; covered: boolean; inner?: boolean }) {
  const { value, mark, covered, inner } = props;
  // An offset from the centre, where the surrounding view puts the text before it is moved.
  const { x, y } = getMarkOffset(mark, inner ? INNER_RADIUS : OUTER_RADIUS);
  const color = useTextColorOnPrimary();
  return (
    <View style={[StyleSheet.absoluteFill, AppTheme.alignCenter]}>
      <Text
        allowFontScaling={false}
        style={[
          inner ? AppTheme.textSmall : AppTheme.textMedium,
          fontWeightStyle(covered ? 'bold' : 'medium'),
          covered && { color },
          { transform: [{ translateX: x }, { translateY: y }] },
        ]}
      >
        {value || '00'}
      </Text>
    </View>
  );
}
