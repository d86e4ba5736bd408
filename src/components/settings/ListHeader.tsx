import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Text } from '../text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '../theme';

interface ListHeaderProps {
  title: string;
  style?: StyleProp<TextStyle>;
}

/** The title over a group of settings. */
export const ListHeader = ({ title, style }: ListHeaderProps) => (
  <Text role="heading" allowFontScaling={false} style={[AppTheme.subtitleLarge, styles.header, style]}>
    {title}
  </Text>
);

const styles = StyleSheet.create({
  header: { paddingHorizontal: HORIZONTAL_PADDING, paddingVertical: spacing('sm'), color: colors.secondary },
});
