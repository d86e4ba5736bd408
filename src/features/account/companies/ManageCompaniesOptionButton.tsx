import { StyleSheet, View } from 'react-native';
import { Icon, type SvgId } from '@/components/icons/Icon';
import { SettingsRow } from '@/components/settings/SettingsRow';
import { Text } from '@/components/text/Text';
import { AppTheme, iconSize } from '@/components/theme';

interface ManageCompaniesOptionButtonProps {
  icon: SvgId;
  title: string;
  onPress: () => void;
  /** Without a line below it. */
  lastItem?: boolean;
}

/** A row that leads to one more company. */
export const ManageCompaniesOptionButton = ({ icon, title, ...row }: ManageCompaniesOptionButtonProps) => (
  <SettingsRow {...row} innerStyle={styles.row}>
    <View style={styles.icon}>
      <Icon svgId={icon} size={iconSize('md')} />
    </View>
    <Text selectable={false} style={[AppTheme.textMedium, AppTheme.flex]}>
      {title}
    </Text>
  </SettingsRow>
);

// The titles stand under the names of the companies.
const styles = StyleSheet.create({ row: { gap: 10 }, icon: { width: 35, alignItems: 'center' } });
