import type { ComponentType } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds, type SvgId } from '../icons/Icon';
import { RowSurface } from '../surfaces/RowSurface';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';
import { InfoNumber } from '../feedback/InfoNumber';

interface DrawerItemProps {
  text: string;
  icon?: SvgId;
  /** Drawn in place of the icon. */
  IconComponent?: ComponentType;
  /** Also the check's. */
  iconSize?: number;
  iconStyle?: StyleProp<ViewStyle>;
  /** The one that applies among several. */
  checked?: boolean;
  /** The screen that shows. */
  selected?: boolean;
  /** How many things wait there; none and 0 draw nothing. */
  infoNumber?: number;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** One entry of the drawer. */
export function DrawerItem(props: DrawerItemProps) {
  const { text, icon, IconComponent, iconSize, iconStyle, checked, selected = false, infoNumber, onPress } = props;
  return (
    <RowSurface
      {...(checked !== undefined && { role: 'radio', 'aria-checked': checked })}
      onPress={onPress}
      style={[styles.row, props.style]}
    >
      <View style={[styles.icon, iconStyle]}>
        {IconComponent ? (
          <IconComponent />
        ) : (
          <Icon svgId={icon} size={iconSize ?? 22} tint={selected ? colors.highlight : colors.text} />
        )}
      </View>
      <Text numberOfLines={1} style={[selected ? styles.selected : AppTheme.text, AppTheme.flex]}>
        {text}
      </Text>
      {checked && <Icon svgId={SvgIds.check} size={iconSize ?? 20} tint={colors.highlight} />}
      {!!infoNumber && (
        <View style={styles.number}>
          <InfoNumber number={infoNumber} />
        </View>
      )}
    </RowSurface>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing('sm'),
    minHeight: 40,
    paddingStart: spacing('xl'),
    paddingEnd: spacing('lg'),
  },
  icon: { width: 25, alignItems: 'flex-start' },
  number: { width: 25, alignItems: 'center' },
  selected: { ...AppTheme.subtitle, color: colors.highlight },
});
