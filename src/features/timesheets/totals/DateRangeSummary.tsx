import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, DATE_RANGE_SUMMARY_HEIGHT } from '@/components/theme';
import { WEEK_WIDTH } from '@/components/theme/calendarSizes';
import { useDimensions } from '@/components/theme/useDimensions';
import type { DateKeys } from '@/domain/constants';
import type { DateRange } from '@/domain/records/dateRange';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getDateRange, type ShownTotals } from '@/store/selectors';
import { type TotalsScope, useFailureText, useTotals } from './useTotals';

/** The company's or a job's totals of a planner's current range. */
export function DateRangeSummaryContainer({ dateKey, jobId }: { dateKey: DateKeys; jobId?: string | null }) {
  const dateRange = useAppSelector((state) => getDateRange(state, { dateKey }));
  return dateRange ? <SummaryOf dateRange={dateRange} jobId={jobId} /> : null;
}

export const EmployeeDateRangeSummaryContainer = (props: { dateRange: DateRange; userId: string }) => (
  <SummaryOf {...props} />
);

const SummaryOf = (scope: TotalsScope) => <DateRangeSummary {...useTotals(scope)} />;

/** The bar under an open calendar, which brings its ground and its rule. */
function DateRangeSummary({
  totals,
  loading,
  failed,
  showWages,
  style,
}: ShownTotals & { style?: StyleProp<ViewStyle> }) {
  const failureText = useFailureText();
  const { webLayout } = useDimensions();
  const column = (caption: string, value: ReactNode) => (
    <View style={styles.column}>
      <LoadingPlaceholder loading={loading} width={40} height={25} backgroundColor={colors.bgDark}>
        {value}
      </LoadingPlaceholder>
      <Text allowFontScaling={false} style={AppTheme.textSmallMeta}>
        {caption}
      </Text>
    </View>
  );
  const look = { allowFontScaling: false, style: AppTheme.titleLarge };
  return (
    <View style={[styles.bar, webLayout && styles.wide, style]}>
      {failed ? (
        <Text style={AppTheme.textMeta}>{failureText}</Text>
      ) : (
        <>
          {column(t('common:labor'), <Text {...look}>{formatHours(totals.duration, t)}</Text>)}
          {showWages && column(t('common:cost'), <CurrencyText {...look} value={totals.cost} />)}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { ...AppTheme.row, justifyContent: 'center', height: DATE_RANGE_SUMMARY_HEIGHT },
  wide: { maxWidth: WEEK_WIDTH },
  column: { flex: 1, maxWidth: WEEK_WIDTH / 2, alignItems: 'center' },
});
