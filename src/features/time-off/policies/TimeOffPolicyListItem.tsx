import { StyleSheet, View } from 'react-native';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, iconSize, spacing } from '@/components/theme';
import type { TimeOffPolicy } from '@/domain/records/timeOff';

interface TimeOffPolicyListItemProps {
  policy: TimeOffPolicy;
  onPolicyPress: (policy: TimeOffPolicy) => void;
}

/** The swatch is the legend of the timeline's bars. */
export const TimeOffPolicyListItem = ({ policy, onPolicyPress }: TimeOffPolicyListItemProps) => (
  <RowSurface onPress={() => onPolicyPress(policy)} style={[AppTheme.listItem, AppTheme.borderLightBottom, styles.row]}>
    <View style={[styles.swatch, { backgroundColor: policy.color }]} />
    <Text numberOfLines={1} style={[AppTheme.subtitleMedium, AppTheme.flex]}>
      {policy.name}
    </Text>
  </RowSurface>
);

const styles = StyleSheet.create({
  row: { gap: spacing('md') },
  swatch: { ...AppTheme.avatar, width: iconSize('xs'), height: iconSize('xs') },
});
