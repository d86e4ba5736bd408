import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { SvgId } from '../icons/Icon';
import { Text } from '../text/Text';
import { AppTheme, spacing } from '../theme';
import { SettingsRow } from './SettingsRow';
import { Switch } from './Switch';

interface SettingsSwitchItemProps {
  onPress: () => void;
  title: string;
  description?: string;
  active?: boolean;
  icon?: SvgId;
  lastItem?: boolean;
  /** Draws what stands in the switch's place. */
  renderSwitch?: () => ReactNode;
  style?: StyleProp<ViewStyle>;
  innerStyle?: StyleProp<ViewStyle>;
}

/** A row that turns a setting on and off. */
export function SettingsSwitchItem(props: SettingsSwitchItemProps) {
  const { title, description, active = false, renderSwitch, ...row } = props;
  return (
    <SettingsRow role="switch" aria-checked={active} {...row}>
      <View style={styles.texts}>
        <Text style={AppTheme.textMedium}>{title}</Text>
        {!!description && <Text style={[AppTheme.textSmallMeta, styles.description]}>{description}</Text>}
      </View>
      {renderSwitch ? renderSwitch() : <Switch active={active} aria-hidden />}
    </SettingsRow>
  );
}

const styles = StyleSheet.create({
  texts: { flex: 1 },
  description: { marginTop: spacing('xxs') },
});
