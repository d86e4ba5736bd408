import { type ColorValue, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '../icons/Icon';
import { QuietSurface } from './QuietSurface';
import { Text } from '../text/Text';
import { AppTheme, colors, normalize, spacing } from '../theme';

interface DetailProps {
  title?: string;
  /** Without one nothing is drawn. */
  value?: string | null;
  /** Makes the value a link. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A title with its value below it, as on a card of details. */
export function Detail({ title, value, onPress, style }: DetailProps) {
  if (!value) return null;
  const texts = (
    <>
      <Text style={[AppTheme.subtitleSmall, styles.label]}>{title}</Text>
      <Text style={[AppTheme.text, onPress && styles.link]}>{value}</Text>
    </>
  );
  if (!onPress) return <View style={[styles.detail, style]}>{texts}</View>;
  return (
    <QuietSurface role="link" onPress={onPress} style={[styles.detail, style]}>
      {texts}
    </QuietSurface>
  );
}

/** A label filled with a colour of the caller's. */
export const Tag = ({ text, color }: { text: string; color: ColorValue }) => (
  <View style={[styles.tag, { backgroundColor: color }]}>
    <Text style={AppTheme.titleWhite}>{text}</Text>
  </View>
);

interface InfoLabelProps {
  text: string;
  color?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** A line to take note of; a warning unless another colour is given. */
export const InfoLabel = ({ text, color = colors.red, style }: InfoLabelProps) => (
  <View style={[AppTheme.row, style]}>
    <Icon svgId={SvgIds.info} tint={color} containerStyle={styles.infoIcon} />
    <Text style={[styles.infoText, { color }]}>{text}</Text>
  </View>
);

interface TextDotProps {
  size?: number;
  /** Wins over a colour in `style`. */
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
}

/** A small separator between words. */
export const TextDot = ({ size = 3, color, style }: TextDotProps) => (
  <Text aria-hidden style={[{ fontSize: normalize(size) }, style, color !== undefined && { color }]}>
    ⬤
  </Text>
);

const styles = StyleSheet.create({
  detail: { marginTop: spacing('sm') },
  label: { color: colors.textMeta },
  link: { color: colors.highlight },
  tag: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('xs'),
    borderRadius: 10,
  },
  infoIcon: { marginEnd: spacing('sm') },
  infoText: { flex: 1 },
});
