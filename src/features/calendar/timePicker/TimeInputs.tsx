/*
 * Shows hours and minutes as two `TimeUnitInput`s with a drawn colon between them, and the AM/PM
 * switcher on a 12-hour clock. What is typed goes through `useTypedTime`, which supplies props for
 * both fields. The time itself belongs to the owner and arrives as `hours` and `minutes`.
 */
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useDelayedFocus } from '@/components/hooks/useDelayedFocus';
import { colors, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { AmPmSwitcher } from './AmPmSwitcher';
import {
  type ClockType,
  clockTypes,
  type InputType,
  inputTypes,
  type TimeChange,
  toHourInputFormat,
} from './clockMaths';
import { TimeUnitInput } from './TimeUnitInput';
import { useTypedTime } from './useTypedTime';

export interface TimeInputsProps {
  /** 0 to 24. */
  hours: number;
  minutes: number;
  is24Hour: boolean;
  inputType: InputType;
  focused: ClockType;
  /**
   * Carries hours and minutes together, since a text such as "830" in the hours sets both.
   */
  onChange: (change: TimeChange) => void;
  /** A press on a field beside the clock. */
  onFocusInput: (clockType: ClockType) => void;
  onSubmitMinutes?: () => void;
  roundness: number;
  inputStyle?: StyleProp<TextStyle>;
  amPmStyle?: StyleProp<ViewStyle>;
}

/** Hours, minutes and the half of the day, from left to right in every language. */
export function TimeInputs(props: TimeInputsProps) {
  const { hours, minutes, is24Hour, inputType, focused, roundness } = props;
  // Spread after the shared props, so these win over them, while props written out below, such as
  // `value`, win over both. The hours set `blurOnSubmit` to false, which keeps them from dropping
  // the focus before it can pass to the minutes.
  const { hourField, minuteField } = useTypedTime(props);
  // Asks for the focus only in keyboard mode; beside the clock the hours are a button.
  const firstField = useDelayedFocus(inputType === inputTypes.keyboard);
  const field = { inputType, roundness, onPress: props.onFocusInput, style: props.inputStyle };
  return (
    <View style={styles.row}>
      <TimeUnitInput
        {...field}
        {...hourField}
        ref={firstField}
        clockType={clockTypes.hours}
        pressed={focused === clockTypes.hours}
        value={toHourInputFormat(hours, is24Hour)}
        returnKeyType="next"
        blurOnSubmit={false}
      />
      <View style={styles.colon}>
        <View style={styles.dot} />
        <View style={styles.dot} />
      </View>
      <TimeUnitInput
        {...field}
        {...minuteField}
        clockType={clockTypes.minutes}
        pressed={focused === clockTypes.minutes}
        value={minutes}
        returnKeyType="done"
        onSubmitEditing={props.onSubmitMinutes}
      />
      {!is24Hour && <View style={styles.gap} />}
      {!is24Hour && <AmPmSwitcher roundness={roundness} style={props.amPmStyle} />}
    </View>
  );
}

/**
 * In a right-to-left layout a `row` starts at the right, so `row-reverse` is what keeps the hours
 * left of the minutes.
 */
const styles = StyleSheet.create({
  row: { flexDirection: isRTL ? 'row-reverse' : 'row', alignItems: 'center', maxWidth: '100%', flexShrink: 1 },
  colon: { width: spacing('xl'), alignItems: 'center', gap: spacing('sm') },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.text },
  gap: { width: spacing('md') },
});
