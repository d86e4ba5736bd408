import { type ColorValue, StyleSheet, type StyleProp, View, type ViewStyle } from 'react-native';
import { Icon, type SvgId } from '../icons/Icon';
import type { PressSurfaceProps } from '../surfaces/PressSurface';
import { RowSurface } from '../surfaces/RowSurface';
import { AppTheme, colors } from '../theme';

interface SettingsRowProps extends PressSurfaceProps {
  icon?: SvgId;
  iconTint?: ColorValue;
  /** The last row of a group has no line below it. */
  lastItem?: boolean;
  innerStyle?: StyleProp<ViewStyle>;
}

/** What all rows of settings share: the surface, the icon and the line below. */
export function SettingsRow(props: SettingsRowProps) {
  const { icon, iconTint = colors.highlight, lastItem = false, style, innerStyle, children, ...press } = props;
  return (
    <RowSurface {...press} style={[AppTheme.settingItem, style]}>
      <View style={[AppTheme.settingsItemInner, lastItem && styles.last, innerStyle]}>
        {icon && <Icon svgId={icon} size={25} tint={iconTint} />}
        {children}
      </View>
    </RowSurface>
  );
}

const styles = StyleSheet.create({
  last: { borderBottomWidth: 0 },
});
