/*
 * Draws one unit of the time as two padded digits in a box of the same size for both input types.
 * In keyboard mode it is a numeric field that shows the typed text while there is one; beside the
 * clock it is a button that reports its `clockType` to `onPress`. The number always comes from the
 * owner, and typed text is held outside as well.
 */
import { StyleSheet, View } from 'react-native';
import { NumericTextInput, type NumericTextInputProps } from '@/components/inputs/NumericTextInput';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { padStartingZeros } from '@/domain/utils/format';
import { t } from '@/i18n';
import { chosenState } from '../access/chosenState';
import { type ClockType, type InputType, inputTypes } from './clockMaths';
import { useInputColors } from './entryColors';

interface TimeUnitInputProps extends Omit<NumericTextInputProps, 'value' | 'onPress'> {
  value: number;
  /** While it is typed in. */
  typed?: string;
  clockType: ClockType;
  inputType: InputType;
  /** Its face is the one that the clock shows. */
  pressed: boolean;
  onPress: (clockType: ClockType) => void;
  roundness: number;
}

export const FIELD_HEIGHT = 80;

/** Hours or minutes: a field to type in, or beside the clock the button for its face. */
export function TimeUnitInput(props: TimeUnitInputProps) {
  // `typed` stays in `field` and so reaches `NumberField`; the button has no use for it.
  const { clockType, inputType, pressed, onPress, roundness, ...field } = props;
  const { backgroundColor, color } = useInputColors(pressed);
  // The clock type doubles as the translation key, so a new type needs a text under `common:`.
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

/**
 * Puts `value` back as a number, because the field derives both its digits and its placeholder
 * from it.
 */
type NumberFieldProps = Omit<NumericTextInputProps, 'value'> & Pick<TimeUnitInputProps, 'value' | 'typed'>;

function NumberField({ value, typed, style, ...input }: NumberFieldProps) {
  // Compared with undefined because an emptied field has `typed` as "" and is still being edited.
  // For the same reason the value falls back by `??`: "" stays empty with the digits as
  // placeholder, where `||` would fill them in again. A text of more than two characters, such as
  // "8:30", is a whole time and gets smaller type to fit the box.
  const { placeholderTextColor, ...colors } = useInputColors(typed !== undefined);
  const digits = padStartingZeros(value, 2);
  return (
    <NumericTextInput
      {...input}
      allowFontScaling={false}
      placeholder={digits}
      placeholderTextColor={placeholderTextColor}
      value={typed ?? digits}
      style={[styles.fill, styles.digits, typed && typed.length > 2 && styles.wholeTime, colors, style]}
    />
  );
}

const styles = StyleSheet.create({
  box: { width: 96, height: FIELD_HEIGHT, flexShrink: 1 },
  fill: { width: '100%', height: '100%', padding: 0 },
  digits: { ...AppTheme.subtitle, ...AppTheme.centerText, fontSize: 44, lineHeight: 52 },
  wholeTime: { fontSize: 32 },
});
