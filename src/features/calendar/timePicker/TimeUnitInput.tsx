import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { NumericTextInput } from '@/components/inputs/NumericTextInput';
import type { TextInputProps } from '@/components/inputs/TextInput';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { padStartingZeros } from '@/domain/utils/format';
import { t } from '@/i18n';
import { chosenState } from '../access/chosenState';
import { type ClockType, type InputType, inputTypes } from './clockMaths';
import { useInputColors } from './entryColors';

interface TimeUnitInputProps extends Omit<TextInputProps, 'value' | 'onPress'> {
  value: number;
  clockType: ClockType;
  inputType: InputType;
  /** Its face is the one that the clock shows. */
  pressed: boolean;
  onPress: (clockType: ClockType) => void;
  onChanged: (typed: number) => void;
  roundness: number;
}

export const FIELD_HEIGHT = 80;

/** Hours or minutes: a field to type in, or beside the clock the button for its face. */
export function TimeUnitInput(props: TimeUnitInputProps) {
  const { clockType, inputType, pressed, onPress, roundness, ...field } = props;
  const { backgroundColor, color } = useInputColors(pressed);
  const label = t(`common:${clockType}`);
  const digits = padStartingZeros(field.value, 2);
  const round = { borderRadius: roundness };
  return (
    <View style={styles.box}>
      {inputType === inputTypes.keyboard ? (
        <NumberField accessibilityLabel={label} {...field} style={[round, field.style]} />
      ) : (
        <QuietSurface
          {...chosenState(pressed)}
          accessibilityLabel={`${label}, ${digits}`}
          onPress={() => onPress(clockType)}
          style={[styles.fill, AppTheme.alignCenter, round, { backgroundColor }]}
        >
          <Text allowFontScaling={false} style={[styles.digits, { color }, field.style]}>
            {digits}
          </Text>
        </QuietSurface>
      )}
    </View>
  );
}

type NumberFieldProps = Omit<TextInputProps, 'value'> & Pick<TimeUnitInputProps, 'value' | 'onChanged'>;

/** Empties itself for typing, and shows its value again once it is left. */
function NumberField({ value, onChanged, onFocus, style, ...input }: NumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const { placeholderTextColor, ...colors } = useInputColors(typed !== null);
  return (
    <NumericTextInput
      {...input}
      maxLength={2}
      allowFontScaling={false}
      placeholder="00"
      placeholderTextColor={placeholderTextColor}
      value={fieldText(value, typed)}
      onFocus={(event) => {
        setTyped('');
        onFocus?.(event);
      }}
      onBlur={() => setTyped(null)}
      onChangeText={(text) => {
        // A stray point. Hours and minutes are whole.
        if (text === '0.') return;
        setTyped(text);
        if (text) onChanged(Number(text));
      }}
      style={[styles.fill, styles.digits, colors, style]}
    />
  );
}

/**
 * Two digits that mean another number give way to it: 75 minutes are 59, and 15 hours are 3 in the afternoon. One digit
 * stands, or the 0 of an afternoon's "04" would fill the field with 12.
 */
function fieldText(value: number, typed: string | null): string {
  if (typed === null) return padStartingZeros(value, 2);
  return typed.length < 2 || Number(typed) === value ? typed : String(value);
}

const styles = StyleSheet.create({
  box: { width: 96, height: FIELD_HEIGHT, flexShrink: 1 },
  fill: { width: '100%', height: '100%', padding: 0 },
  digits: { ...AppTheme.subtitle, ...AppTheme.centerText, fontSize: 44, lineHeight: 52 },
});
