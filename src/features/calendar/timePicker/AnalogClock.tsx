import { memo, use, useRef } from 'react';
import { type GestureResponderEvent, Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme, colors } from '@/components/theme';
import { t } from '@/i18n';
import { AnalogClockHours, AnalogClockMinutes, AnimatedClockSwitcher, INNER_RADIUS, OUTER_RADIUS } from './clockFaces';
import {
  circleSize,
  type ClockType,
  clockTypes,
  getAngle,
  getClockMinutes,
  getHourType,
  getTouchedHours,
  hourTypes,
  type TimeChange,
  toHourInputFormat,
} from './clockMaths';
import { DisplayModeContext } from './DisplayModeContext';

interface AnalogClockProps {
  /** 0 to 24. */
  hours: number;
  minutes: number;
  focused: ClockType;
  is24Hour: boolean;
  onChange: (change: TimeChange) => void;
  /** Enter on the minute face. */
  onSubmit?: () => void;
  style?: StyleProp<ViewStyle>;
}

const END_POINT = 30;
const CENTER_DOT = 8;
const keySteps: Partial<Record<string, number>> = { ArrowUp: 1, ArrowRight: 1, ArrowDown: -1, ArrowLeft: -1 };

/** A face whose hand follows the finger or the arrow keys: first over the hours, then over the minutes. */
export const AnalogClock = memo(function AnalogClock(props: AnalogClockProps) {
  const { hours, minutes, focused, is24Hour, onChange, onSubmit, style } = props;
  const { mode } = use(DisplayModeContext);
  const showsHours = focused === clockTypes.hours;
  const shownHours = toHourInputFormat(hours, is24Hour);

  const touch = useTouch((x, y, released) => {
    if (!showsHours) {
      const touched = getClockMinutes(getAngle(x, y, circleSize));
      if (touched !== minutes) onChange({ hours, minutes: touched });
      return;
    }
    const touched = getTouchedHours(x, y, is24Hour, mode);
    if (released) onChange({ hours: touched, minutes, focused: clockTypes.minutes });
    else if (touched !== hours) onChange({ hours: touched, minutes });
  });
  const step = (by: number) =>
    onChange(showsHours ? { hours: (hours + by + 24) % 24, minutes } : { hours, minutes: (minutes + by + 60) % 60 });
  const onKeyDown = (event: KeyboardEvent) => {
    const by = keySteps[event.key];
    if (by) step(by);
    else if (event.key !== 'Enter') return;
    else if (showsHours) onChange({ hours, minutes, focused: clockTypes.minutes });
    else onSubmit?.();
    event.preventDefault();
  };
  const keys: object = Platform.OS === 'web' ? { onKeyDown } : {};

  const isInner = showsHours && is24Hour && (shownHours === 0 || getHourType(shownHours) === hourTypes.pm);
  return (
    <View
      {...touch}
      {...keys}
      accessible
      role="slider"
      tabIndex={0}
      aria-label={t(showsHours ? 'common:hours' : 'common:minutes')}
      aria-valuemin={0}
      aria-valuemax={showsHours ? 23 : 59}
      aria-valuenow={showsHours ? hours % 24 : minutes}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? 1 : -1)}
      style={[styles.face, noScrolling, style]}
    >
      <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
        <Hand degrees={showsHours ? shownHours * 30 : minutes * 6} length={isInner ? INNER_RADIUS : OUTER_RADIUS} />
        <AnimatedClockSwitcher
          focused={focused}
          hours={<AnalogClockHours hours={shownHours} is24Hour={is24Hour} />}
          minutes={<AnalogClockMinutes minutes={minutes} />}
        />
      </View>
    </View>
  );
});

const Hand = ({ degrees, length }: { degrees: number; length: number }) => (
  <View style={[StyleSheet.absoluteFill, AppTheme.alignCenter, { transform: [{ rotate: `${degrees}deg` }] }]}>
    <View style={[styles.part, styles.line, { height: length, transform: [{ translateY: -length / 2 }] }]} />
    <View style={[styles.part, styles.endPoint, { transform: [{ translateY: -length }] }]} />
    <View style={[styles.part, styles.centerDot]} />
  </View>
);

/** How soon, and how near in points, the second tap of a double tap follows. */
const DOUBLE_TAP = { time: 400, distance: 20 };

/**
 * Reports a touch in the face's coordinates. They are worked out from the page's, which stay true outside of it. A double tap on
 * an hour must not set the minutes, too.
 */
function useTouch(onTouch: (x: number, y: number, released: boolean) => void) {
  const origin = useRef({ x: 0, y: 0 });
  const last = useRef({ x: 0, y: 0, time: -Infinity });
  const isSecond = useRef(false);
  const report = ({ nativeEvent }: GestureResponderEvent, released: boolean) => {
    const { pageX: x, pageY: y, timestamp: time } = nativeEvent;
    // Who moves on from there turns the hand.
    isSecond.current &&= Math.hypot(x - last.current.x, y - last.current.y) < DOUBLE_TAP.distance;
    if (isSecond.current) return;
    onTouch(x - origin.current.x, y - origin.current.y, released);
    if (released) last.current = { x, y, time };
  };
  return {
    onStartShouldSetResponder: () => true,
    onResponderGrant: (event: GestureResponderEvent) => {
      const { pageX, pageY, locationX, locationY, timestamp } = event.nativeEvent;
      origin.current = { x: pageX - locationX, y: pageY - locationY };
      isSecond.current = timestamp - last.current.time < DOUBLE_TAP.time;
      report(event, false);
      // Keeps the dialog from scrolling under the finger.
      return true;
    },
    onResponderMove: (event: GestureResponderEvent) => report(event, false),
    onResponderRelease: (event: GestureResponderEvent) => report(event, true),
  };
}

const noScrolling: object = Platform.OS === 'web' ? { touchAction: 'none', userSelect: 'none' } : {};

const styles = StyleSheet.create({
  face: {
    width: circleSize,
    height: circleSize,
    borderRadius: circleSize / 2,
    backgroundColor: colors.lightGrey,
    cursor: 'pointer',
  },
  part: { position: 'absolute', backgroundColor: colors.highlight },
  line: { width: 2 },
  endPoint: { width: END_POINT, height: END_POINT, borderRadius: END_POINT / 2 },
  centerDot: { width: CENTER_DOT, height: CENTER_DOT, borderRadius: CENTER_DOT / 2 },
});
