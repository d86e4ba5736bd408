import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';

interface SettingGroupTabProps {
  title: string;
  message: string;
  onPress: () => void;
}

/** Leads to another page of settings. */
export const SettingGroupTab = ({ title, message, onPress }: SettingGroupTabProps) => (
  <PressSurface onPress={onPress} style={[AppTheme.card, AppTheme.row, styles.tab]}>
    <View style={AppTheme.flex}>
      <Text style={AppTheme.settingTitle}>{title}</Text>
      <Text style={AppTheme.textSmallMeta}>{message}</Text>
    </View>
    <Icon svgId={isRTL ? SvgIds.arrowLeft : SvgIds.arrowRight} tint={colors.textMeta} />
  </PressSurface>
);

const styles = StyleSheet.create({ tab: { padding: spacing('lg'), gap: spacing('md') } });
