import { type ReactNode, useRef } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { shadeColor } from '@/domain/company/colors';
import type { TotalsBreakdown } from '@/domain/records/totals';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import { hasBreakdown } from './breakdown';
import { TotalsBreakdownModal } from './TotalsBreakdownModal';
import { TotalsLine } from './TotalsLine';

interface TotalsDataItemProps {
  title?: string;
  /** Of the dot before the title. */
  color?: string;
  /** In place of dot and title. */
  renderTitle?: () => ReactNode;
  /** Tints the card. */
  bgColor?: string;
  duration?: number;
  laborCost?: number;
  billableCost?: number;
  breakdown?: TotalsBreakdown;
  loading?: boolean;
  showWages?: boolean;
  /** Only admins see what clients are billed. */
  adminUser?: boolean;
  /** The breakdown does not say whose time it is. */
  hideEmployees?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The card of one line of totals: its time and, for those who may see wages, its costs and their breakdown. */
export function TotalsDataItem(props: TotalsDataItemProps) {
  const { title, color, bgColor, duration, laborCost, billableCost, breakdown = {}, loading, showWages } = props;
  const modal = useRef<ModalHandle>(null);
  const ruleColor = bgColor ? shadeColor(bgColor, 0.3) : colors.borderLight;
  const ruled = [AppTheme.borderLightTop, { borderTopColor: ruleColor }];
  const hasLink = showWages && hasBreakdown(breakdown);

  const renderTitle = (textStyle: TextStyle) =>
    props.renderTitle?.() ?? (
      <View style={styles.title}>
        <View style={[styles.dot, { backgroundColor: color }]} />
        <Text numberOfLines={1} style={[textStyle, AppTheme.flex]}>
          {title}
        </Text>
      </View>
    );
  const amount = (label: string, value?: number) => (
    <TotalsLine label={label} ruleColor={ruleColor}>
      <CurrencyText value={value} style={AppTheme.subtitle} />
    </TotalsLine>
  );
  return (
    <View
      style={[
        styles.card,
        !!bgColor && { backgroundColor: shadeColor(bgColor, 0.1), borderColor: bgColor },
        props.style,
      ]}
    >
      <View style={styles.line}>{renderTitle(AppTheme.subtitle)}</View>
      {loading ? (
        <View style={[ruled, styles.waiting, { height: showWages ? 2 * LINE_HEIGHT : LINE_HEIGHT }]}>
          <LoadingPlaceholder loading width={180} height={25} backgroundColor={shadeColor(colors.black, 0.1)} />
        </View>
      ) : (
        <>
          <TotalsLine label={t('common:duration')} ruleColor={ruleColor}>
            {formatHours(duration, t)}
          </TotalsLine>
          {showWages && amount(t('common:cost'), laborCost)}
          {showWages && props.adminUser && !!billableCost && amount(t('common:billable_cost'), billableCost)}
          {hasLink && (
            <QuietSurface onPress={() => modal.current?.open()} style={[ruled, styles.line]}>
              <Text style={AppTheme.altText}>{t('common:show_breakdown')}</Text>
            </QuietSurface>
          )}
        </>
      )}
      {hasLink && (
        <TotalsBreakdownModal
          ref={modal}
          breakdowns={breakdown}
          hideEmployees={props.hideEmployees}
          renderTitle={() => renderTitle(AppTheme.titleLarge)}
        />
      )}
    </View>
  );
}

const DOT_SIZE = 15;
const LINE_HEIGHT = 38;

const styles = StyleSheet.create({
  card: {
    ...AppTheme.borderLight,
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('xs'),
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.bg,
  },
  line: { paddingVertical: spacing('sm') },
  title: { ...AppTheme.row, gap: spacing('sm') },
  dot: { width: DOT_SIZE, height: DOT_SIZE, borderRadius: DOT_SIZE / 2 },
  waiting: { justifyContent: 'center' },
});
