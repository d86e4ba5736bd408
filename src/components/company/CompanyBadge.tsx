import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import type { Company } from '@/domain/records/company';
import { Text } from '../text/Text';
import { AppTheme } from '../theme';
import { CompanyLogo } from './CompanyLogo';

interface CompanyBadgeProps {
  company: Partial<Pick<Company, 'logo' | 'name'>>;
  /** The logo's. */
  size?: number;
  style?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
}

/** A company's logo and name. */
export const CompanyBadge = ({ company, size = 35, style, titleStyle }: CompanyBadgeProps) => (
  <View style={[AppTheme.row, style]}>
    <CompanyLogo companyLogo={company.logo} companyName={company.name} size={size} style={styles.logo} />
    <Text numberOfLines={2} style={[AppTheme.subtitleLarge, styles.name, titleStyle]}>
      {company.name}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  logo: { marginEnd: 10 },
  name: { flexShrink: 1 },
});
