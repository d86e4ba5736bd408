import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { Lookup } from '@/i18n';
import { Icon, SvgIds } from '../icons/Icon';
import { PressSurface } from '../surfaces/PressSurface';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';

interface PickerSelectedItemProps {
  label: string;
  /** Clears the choice. */
  onPress?: () => void;
  t: Lookup;
  style?: StyleProp<ViewStyle>;
}

/** The current choice of a picker; a press takes it back. */
export const PickerSelectedItem = ({ label, onPress, t, style }: PickerSelectedItemProps) => (
  <PressSurface onPress={onPress} pressedStyle={styles.pressed} style={[AppTheme.row, styles.chip, style]}>
    <View style={[AppTheme.alignCenter, styles.mark]}>
      <Icon svgId={SvgIds.close} size={10} tint={colors.highlight} />
    </View>
    <View style={styles.texts}>
      <Text style={AppTheme.textExtraSmallMeta}>{t('common:selected')}</Text>
      <Text numberOfLines={2} style={AppTheme.subtitle}>
        {label}
      </Text>
    </View>
  </PressSurface>
);

const styles = StyleSheet.create({
  chip: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    gap: spacing('sm'),
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('xs'),
    borderRadius: 24,
    backgroundColor: colors.highlightFaded,
  },
  pressed: { backgroundColor: colors.lightGrey },
  mark: { width: 22, height: 22, borderRadius: 11, backgroundColor: colors.white },
  texts: { flexShrink: 1 },
});
