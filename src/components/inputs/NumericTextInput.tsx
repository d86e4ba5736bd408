import { useNumberChange, useNumberKeys } from './numberText';
import { TextInput, type TextInputProps } from './TextInput';

export interface NumericTextInputProps extends TextInputProps {
  toPlain?: (typed: string) => string;
}

/** A bare field for hours, minutes and other counts. */
export const NumericTextInput = ({ onChangeText, onKeyPress, toPlain, ...props }: NumericTextInputProps) => (
  <TextInput
    keyboardType="number-pad"
    onChangeText={useNumberChange(props.value, onChangeText, toPlain)}
    onKeyPress={useNumberKeys(onKeyPress, toPlain)}
    {...props}
  />
);
