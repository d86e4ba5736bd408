import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { shadeColor } from '@/domain/company/colors';
import { formatHours } from '@/domain/utils/format';
import type { Lookup } from '@/i18n';

interface TotalsDataItemProps {
  title?: string;
  /** Of the dot before the title. */
  color?: string;
  /** Tints the card. */
  bgColor?: string;
  duration: number;
  laborCost?: number;
  billableCost?: number;
  showWages?: boolean;
  /** Only admins see what clients are billed. */
  adminUser?: boolean;
  t: Lookup;
  style?: StyleProp<ViewStyle>;
}

/** The card of one line of totals: its time and, for those who may see wages, its costs. */
export function TotalsDataItem(props: TotalsDataItemProps) {
  const { title, color, bgColor, duration, laborCost, billableCost, showWages, adminUser, t, style } = props;
  const rule = { borderTopColor: bgColor ? shadeColor(bgColor, 0.3) : colors.lightGreyBorder };
  const row = (label: string, value: ReactNode) => (
    <View style={[AppTheme.rowBetween, AppTheme.borderLightTop, styles.row, rule]}>
      <Text style={AppTheme.textMeta}>{`${label}: `}</Text>
      {value}
    </View>
  );
  return (
    <View
      style={[styles.card, !!bgColor && { backgroundColor: shadeColor(bgColor, 0.1), borderColor: bgColor }, style]}
    >
      <View style={[AppTheme.row, styles.row]}>
        <View style={[styles.dot, { backgroundColor: color }]} />
        <Text numberOfLines={1} style={[AppTheme.subtitle, AppTheme.flex]}>
          {title}
        </Text>
      </View>
      {row(t('common:duration'), <Text style={AppTheme.subtitle}>{formatHours(duration, t)}</Text>)}
      {showWages && row(t('common:cost'), <CurrencyText value={laborCost} style={AppTheme.subtitle} />)}
      {showWages &&
        adminUser &&
        !!billableCost &&
        row(t('common:billable_cost'), <CurrencyText value={billableCost} style={AppTheme.subtitle} />)}
    </View>
  );
}

const DOT_SIZE = 15;

const styles = StyleSheet.create({
  card: {
    ...AppTheme.borderLight,
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('xs'),
    borderColor: colors.lightGreyBorder,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.lightGrey,
  },
  row: { gap: spacing('sm'), paddingVertical: spacing('sm') },
  dot: { width: DOT_SIZE, height: DOT_SIZE, borderRadius: DOT_SIZE / 2 },
});
