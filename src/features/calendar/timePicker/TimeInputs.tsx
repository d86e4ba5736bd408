import { useRef } from 'react';
import { type StyleProp, StyleSheet, type TextInput, type TextStyle, View, type ViewStyle } from 'react-native';
import { takeTimeSign } from '@/components/inputs/timeSign';
import { colors, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { AmPmSwitcher } from './AmPmSwitcher';
import {
  type ClockType,
  clockTypes,
  type InputType,
  limitTyped,
  type TimeChange,
  toHourInputFormat,
  toHourOutputFormat,
} from './clockMaths';
import { TimeUnitInput } from './TimeUnitInput';

export interface TimeInputsProps {
  /** 0 to 24. */
  hours: number;
  minutes: number;
  is24Hour: boolean;
  inputType: InputType;
  focused: ClockType;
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
  const { hours, minutes, is24Hour, inputType, focused, onChange, roundness } = props;
  const minuteField = useRef<TextInput>(null);
  const goToMinutes = () => minuteField.current?.focus();
  const typing = useRef({ from: hours, to: hours });

  /** The 12 on the way from 9 to 11 makes no afternoon; a press on the other half of the day meanwhile does. */
  const typeHours = (typed: number) => {
    const from = hours === typing.current.to ? typing.current.from : hours;
    const to = toHourOutputFormat(limitTyped(typed, 24), from, is24Hour);
    typing.current = { from, to };
    onChange({ hours: to, minutes });
  };
  const field = { inputType, roundness, onPress: props.onFocusInput, style: props.inputStyle };
  return (
    <View style={styles.row}>
      <TimeUnitInput
        {...field}
        clockType={clockTypes.hours}
        pressed={focused === clockTypes.hours}
        value={toHourInputFormat(hours, is24Hour)}
        onFocus={() => (typing.current = { from: hours, to: hours })}
        onChanged={typeHours}
        returnKeyType="next"
        blurOnSubmit={false}
        onKeyPress={(event) => takeTimeSign(event) && goToMinutes()}
        onSubmitEditing={goToMinutes}
      />
      <View style={styles.colon}>
        <View style={styles.dot} />
        <View style={styles.dot} />
      </View>
      <TimeUnitInput
        {...field}
        ref={minuteField}
        clockType={clockTypes.minutes}
        pressed={focused === clockTypes.minutes}
        value={minutes}
        onChanged={(typed) => onChange({ hours, minutes: limitTyped(typed, 59) })}
        returnKeyType="done"
        onSubmitEditing={props.onSubmitMinutes}
      />
      {!is24Hour && <View style={styles.gap} />}
      {!is24Hour && <AmPmSwitcher roundness={roundness} style={props.amPmStyle} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: isRTL ? 'row-reverse' : 'row', alignItems: 'center', maxWidth: '100%', flexShrink: 1 },
  colon: { width: spacing('xl'), alignItems: 'center', gap: spacing('sm') },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.text },
  gap: { width: spacing('md') },
});
