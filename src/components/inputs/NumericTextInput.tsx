import { useNumberChange, useNumberKeys } from './numberText';
import { TextInput, type TextInputProps } from './TextInput';

/** A bare field for hours, minutes and other counts. */
export const NumericTextInput = ({ onChangeText, onKeyPress, ...props }: TextInputProps) => (
  <TextInput
    keyboardType="number-pad"
    onChangeText={useNumberChange(props.value, onChangeText)}
    onKeyPress={useNumberKeys(onKeyPress)}
    {...props}
  />
);
