import { StyleSheet } from 'react-native';
import { MovingText } from './MovingText';
import { AppTheme, colors, fontScale, MAX_FONT_SCALE, normalize } from '../theme';

interface FieldLabelProps {
  text?: string;
  /** Above the text instead of in its place. */
  raised: boolean;
  /** Where the text begins. */
  start: number;
}

const sizes = {
  lowered: { top: 13, fontSize: normalize(15), lineHeight: 22 },
  raised: { top: 13 - 14 * fontScale, fontSize: normalize(11), lineHeight: 14 },
};

/** The name of a field, which gives way to the field's text. */
export function FieldLabel({ text, raised, start }: FieldLabelProps) {
  if (!text) return null;
  return (
    <MovingText
      // The field carries it as its own name.
      aria-hidden
      numberOfLines={1}
      maxFontSizeMultiplier={MAX_FONT_SCALE}
      style={[AppTheme.text, styles.label, raised ? sizes.raised : sizes.lowered, { start }]}
    >
      {/* The space keeps name and value two words for whoever reads the row's text as one. */}
      {`${text} `}
    </MovingText>
  );
}

const styles = StyleSheet.create({
  label: { position: 'absolute', maxWidth: '100%', color: colors.empty, pointerEvents: 'none' },
});
