import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { Company } from '@/domain/records/company';
import { CompanyBadge } from '../company/CompanyBadge';
import { Icon, SvgIds } from '../icons/Icon';
import { RowSurface } from '../surfaces/RowSurface';
import { colors, iconSize, spacing } from '../theme';

interface CompanyBadgeListHeaderProps {
  company: Partial<Pick<Company, 'logo' | 'name'>>;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The company at the top of a list, with what can be done about it behind a press. */
export const CompanyBadgeListHeader = ({ company, onPress, style }: CompanyBadgeListHeaderProps) => (
  <RowSurface onPress={onPress} style={[styles.row, style]}>
    <CompanyBadge company={company} size={40} style={styles.badge} />
    <Icon svgId={SvgIds.verticalDots} size={iconSize('sm')} tint={colors.empty} />
  </RowSurface>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing('sm'), padding: spacing('lg') },
  badge: { flex: 1 },
});
