/*
 * Lays out the entry of a time: the fields, with the analog clock below them, or beside them in
 * landscape. It keeps no time of its own; fields, clock and the AM/PM choice report through
 * `onChange`, and the owner's new `hours` and `minutes` come back as props. The half of the day
 * reaches the parts below through `DisplayModeContext`. A change of input type mounts the fields
 * anew.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { BORDER_RADIUS, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { is24Hour } from '@/domain/dates/localizedDates';
import { AnalogClock } from './AnalogClock';
import { type DisplayMode, getDisplayMode, inputTypes, toDisplayMode } from './clockMaths';
import { DisplayModeContext } from './DisplayModeContext';
import { TimeInputs, type TimeInputsProps } from './TimeInputs';

interface TimeClockInputProps extends Omit<TimeInputsProps, 'is24Hour' | 'roundness'> {
  locale?: string;
  roundness?: number;
  clockStyle?: StyleProp<ViewStyle>;
}

/** The fields of a time and, unless they are typed in, the clock. */
export function TimeClockInput({ locale, roundness = BORDER_RADIUS, clockStyle, ...fields }: TimeClockInputProps) {
  const { hours, minutes, focused, onChange } = fields;
  const showsClock = fields.inputType === inputTypes.picker;
  // Without the clock there is nothing to put beside the fields, so landscape alone does not make
  // it wide.
  const isWide = useDimensions().orientation === 'LANDSCAPE' && showsClock;
  const uses24Hours = is24Hour(locale);
  const display = {
    mode: getDisplayMode(hours),
    // The half is not stored but derived from `hours`, so choosing one moves the hours: AM at
    // 19:10 reports 7 and 10. The minutes go along unchanged because a change carries both.
    setMode: (mode: DisplayMode) => onChange({ hours: toDisplayMode(hours, mode), minutes }),
  };
  return (
    <DisplayModeContext value={display}>
      <View style={[styles.entry, isWide && styles.wide]}>
        {/* On phones, a field that gives way to the clock is not told that it has lost the focus. */}
        <TimeInputs key={fields.inputType} {...fields} is24Hour={uses24Hours} roundness={roundness} />
        {showsClock && (
          <AnalogClock
            hours={hours}
            minutes={minutes}
            focused={focused}
            is24Hour={uses24Hours}
            onChange={onChange}
            onSubmit={fields.onSubmitMinutes}
            style={clockStyle}
          />
        )}
      </View>
    </DisplayModeContext>
  );
}

const styles = StyleSheet.create({
  entry: { alignItems: 'center', gap: spacing('xl'), marginVertical: spacing('md') },
  wide: { flexDirection: 'row', justifyContent: 'space-between' },
});
