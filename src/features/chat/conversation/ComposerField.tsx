import { TextInput, type TextInputProps } from '@/components/inputs/TextInput';

export interface ComposerFieldProps extends Omit<TextInputProps, 'ref'> {
  /** Called by a hardware keyboard in the browser. */
  onSend: () => void;
}

/** Grows with its text. */
export const ComposerField = ({ onSend: _onSend, style, ...props }: ComposerFieldProps) => (
  <TextInput {...props} multiline style={[style, limit]} />
);

const limit = { maxHeight: 130 };
