import { Platform, StyleSheet } from 'react-native';
import { TextInput, type TextInputProps } from '@/components/inputs/TextInput';
import { isRTL } from '@/components/theme/direction';

/** A bare field that grows with its text instead of scrolling. */
export const MultilineInput = ({ style, ...props }: TextInputProps) => (
  <TextInput multiline scrollEnabled={false} {...props} style={[styles.input, growing, style]} />
);

const growing: object = Platform.OS === 'web' ? { fieldSizing: 'content' } : {};

const styles = StyleSheet.create({
  input: { paddingTop: 0, paddingBottom: 0, textAlign: isRTL ? 'right' : 'left', textAlignVertical: 'top' },
});
