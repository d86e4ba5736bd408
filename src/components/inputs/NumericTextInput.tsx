import { useNumberChange } from './numberText';
import { TextInput, type TextInputProps } from './TextInput';

/** A bare field for hours, minutes and other counts. */
export const NumericTextInput = ({ onChangeText, ...props }: TextInputProps) => (
  <TextInput keyboardType="number-pad" onChangeText={useNumberChange(props.value, onChangeText)} {...props} />
);
