import { useMemo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { InfoLabel } from '@/components/surfaces/labels';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { shadeColor } from '@/domain/company/colors';
import { hasOvertime } from '@/domain/company/companySwitches';
import type { DateRangeModes, WorkDayTotalFilters } from '@/domain/constants';
import type { DateRange } from '@/domain/records/dateRange';
import type { TotalsData } from '@/domain/records/totals';
import { formatHours } from '@/domain/utils/format';
import { TotalsDataItem, WorkDayTaskTotals } from '@/features/tasks/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { getCategories } from './categories';
import { EmployeeTotalsList } from './EmployeeTotalsList';
import { getPeriodTitle } from './periodTitle';
import { TotalsFilterButtons } from './TotalsFilterButtons';
import { useFailureText } from './useTotals';
import { WorkDayTotalsProgress } from './WorkDayTotalsProgress';

export interface TotalsChartOptions {
  hideChart?: boolean;
  hidePayPeriodTitle?: boolean;
  hideEmployeeTotals?: boolean;
  hidePaid?: boolean;
  /** With its setter it brings the buttons for the day and the range. */
  totalsFilter?: WorkDayTotalFilters;
  setTotalsFilter?: (filter: WorkDayTotalFilters) => void;
  initialTotalsFilter?: WorkDayTotalFilters;
  style?: StyleProp<ViewStyle>;
}

export interface WorkDayTotalChartProps extends TotalsChartOptions {
  totals: TotalsData;
  dateRange?: DateRange | null;
  dateRangeMode?: DateRangeModes;
  loading?: boolean;
  /** A message stands in for all figures. */
  failed?: boolean;
  showWages?: boolean;
}

/** The totals of a day or a range: in sum, by category, by task and by person. */
export function WorkDayTotalChart(props: WorkDayTotalChartProps) {
  const { totals, dateRange, dateRangeMode, totalsFilter, setTotalsFilter, loading, failed, showWages } = props;
  const failureText = useFailureText();
  const period = props.hidePayPeriodTitle ? '' : getPeriodTitle(dateRange, dateRangeMode, totalsFilter);
  return (
    <View style={[styles.chart, props.style]}>
      {!!period && <Text style={styles.period}>{period}</Text>}
      <View style={styles.total}>
        {failed && <InfoLabel text={failureText} style={AppTheme.flex} />}
        {!failed && (
          <LoadingPlaceholder
            loading={loading}
            width={200}
            height={TOTAL_HEIGHT}
            backgroundColor={shadeColor(colors.black, 0.1)}
            style={!loading && styles.sum}
          >
            <Text style={AppTheme.titleExtraLarge}>{`${t('common:total')}: ${formatHours(totals.duration, t)}`}</Text>
            {showWages && <CurrencyText value={totals.cost} />}
          </LoadingPlaceholder>
        )}
      </View>
      {!loading && !failed && !!totals.unreadable?.length && (
        <InfoLabel text={t('common:entries_not_counted')} color={colors.timeOffColor} style={styles.notice} />
      )}
      {totalsFilter && setTotalsFilter && (
        <TotalsFilterButtons
          {...{ totalsFilter, setTotalsFilter, dateRangeMode }}
          initialTotalsFilter={props.initialTotalsFilter}
          style={styles.filters}
        />
      )}
      {!failed && <Figures {...props} />}
    </View>
  );
}

function Figures({ totals, loading, showWages, hideChart, hidePaid, hideEmployeeTotals }: WorkDayTotalChartProps) {
  const { webLayout } = useDimensions();
  const withOvertime = useAppSelector((state) => hasOvertime(getCompany(state)));
  const categories = useMemo(() => getCategories(totals, withOvertime), [totals, withOvertime]);
  // What is stored while new totals are computed is out of date.
  const { taskTotals = {}, employeeTotals = {} } = loading ? {} : totals;
  return (
    <View style={webLayout && styles.wide}>
      {!hideChart && (
        <WorkDayTotalsProgress
          categories={loading ? getCategories({}, withOvertime) : categories}
          total={totals.duration}
          size={(withOvertime ? 220 : 180) * (webLayout ? 2.5 : 1)}
          style={webLayout ? styles.ringsBeside : styles.ringsAbove}
        />
      )}
      <View style={[styles.cards, webLayout && styles.cardsBeside]}>
        <Heading text={t('common:breakdown')} />
        {(hidePaid ? categories.slice(0, -1) : categories).map(({ title, cost, ...card }) => (
          <TotalsDataItem {...card} key={title} title={t(title)} laborCost={cost} {...{ loading, showWages }} />
        ))}
        {Object.keys(taskTotals).length > 0 && (
          <>
            <Heading text={t('common:task_totals')} />
            <WorkDayTaskTotals taskTotals={taskTotals} showWages={showWages} />
          </>
        )}
        {!hideEmployeeTotals && Object.keys(employeeTotals).length > 0 && (
          <>
            <Heading text={t('common:employee_totals')} />
            <EmployeeTotalsList employeeTotals={employeeTotals} showWages={showWages} />
          </>
        )}
      </View>
    </View>
  );
}

const Heading = ({ text }: { text: string }) => (
  <Text role="heading" aria-level={2} style={styles.heading}>
    {text}
  </Text>
);

const TOTAL_HEIGHT = 30;

const styles = StyleSheet.create({
  chart: { paddingHorizontal: HORIZONTAL_PADDING },
  period: { ...AppTheme.subtitle, color: colors.textMeta },
  total: { ...AppTheme.row, minHeight: TOTAL_HEIGHT, marginTop: spacing('xxs'), marginBottom: spacing('sm') },
  sum: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: spacing('sm') },
  notice: { marginBottom: spacing('sm') },
  filters: { marginTop: spacing('xs'), marginBottom: spacing('sm') },
  wide: { flexDirection: 'row-reverse', alignItems: 'flex-start', gap: spacing('xxl') },
  ringsAbove: { alignSelf: 'center', marginVertical: spacing('md') },
  ringsBeside: { maxWidth: '45%', marginEnd: spacing('xl') },
  cards: { gap: spacing('sm') },
  cardsBeside: { flex: 1, minWidth: 250 },
  heading: { ...AppTheme.title, marginTop: spacing('sm') },
});
