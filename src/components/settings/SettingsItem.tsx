import type { ReactNode } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { InfoNumber } from '../feedback/InfoNumber';
import type { SvgId } from '../icons/Icon';
import type { PressSurfaceProps } from '../surfaces/PressSurface';
import { Text } from '../text/Text';
import { AppTheme, colors } from '../theme';
import { SettingsRow } from './SettingsRow';

export interface SettingsItemProps extends Pick<PressSurfaceProps, 'role' | 'aria-checked'> {
  onPress?: () => void;
  title: string;
  icon?: SvgId;
  iconTint?: ColorValue;
  titleColor?: ColorValue;
  titleStyle?: StyleProp<TextStyle>;
  /** How much waits behind the row. */
  infoNumber?: number;
  /** Stands at the row's end. */
  RightComponent?: ReactNode;
  lastItem?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A row that opens a setting. */
export function SettingsItem(props: SettingsItemProps) {
  const { title, titleColor = colors.text, titleStyle, infoNumber, RightComponent, ...row } = props;
  return (
    <SettingsRow {...row}>
      <Text style={[AppTheme.textMedium, styles.title, { color: titleColor }, titleStyle]}>{title}</Text>
      {!!infoNumber && <InfoNumber number={infoNumber} />}
      {RightComponent}
    </SettingsRow>
  );
}

const styles = StyleSheet.create({ title: { flex: 1 } });
