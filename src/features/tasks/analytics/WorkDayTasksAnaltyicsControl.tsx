/*
 * Holds the chosen filters and feeds the toolbar, the chart and the totals from them. The date
 * range goes through useRangeWork, which reads the work, and then useTaskTotals, which counts it;
 * the filters for task and measure only narrow the counted result, without another read or count.
 * Chart and totals get the same selection of tasks. Until the count is there `shown` is undefined
 * and a spinner turns; a failed read puts a retry button in place of the chart and hides the
 * totals.
 */
import { useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getWorkDayTasksCache, hasWagesAccess } from '@/store/selectors';
import { WorkDayTaskTotals } from '../totals/WorkDayTaskTotals';
import type { TaskTotals } from './chartValues';
import { type DataFilter, type DateFilter, getDataFilterTitle, getDateRangeByFilter } from './filters';
import { useRangeWork } from './useRangeWork';
import { useTaskTotals } from './useTaskTotals';
import { WorkDayTaskAnalyticsChart } from './WorkDayTaskAnalyticsChart';
import { WorkDayTasksAnalyticsToolbar } from './WorkDayTasksAnalyticsToolbar';

interface ControlProps {
  t: Lookup;
  showTotals?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * One array for all renders: a new `[]` each time would make the memoized chart render again while
 * it waits.
 */
const NO_TOTALS: TaskTotals[] = [];

/** Hours and costs by task over a range of days: the filters, the chart and the totals. */
export function WorkDayTasksAnaltyicsControl({ t, showTotals = false, style }: ControlProps) {
  const pin = useAppSelector((state) => getCompany(state).pin);
  const tasks = useAppSelector(getWorkDayTasksCache);
  const showWages = useAppSelector(hasWagesAccess);
  const [dateFilter, setDateFilter] = useState<DateFilter>('last7');
  // Kept in state rather than derived at each render, because useTaskTotals starts over whenever
  // this object changes. A fresh object per render would restart the count after each result,
  // without end.
  const [dateRange, setDateRange] = useState(() => getDateRangeByFilter(dateFilter));
  const [taskFilter, setTaskFilter] = useState('');
  // The wish of the user, kept apart from `dataFilter`, so the chosen cost comes back if the right
  // to see wages does.
  const [measure, setMeasure] = useState<DataFilter>('duration');
  // The right can be withdrawn while costs are shown.
  const dataFilter = showWages ? measure : 'duration';

  const { work, failed, retry } = useRangeWork(pin, dateRange);
  const counted = useTaskTotals(work, dateRange);
  // Memoized so that `groups` stays the same array, and the chart can skip renders in which
  // nothing it shows has changed.
  const shown = useMemo(() => {
    // For billable costs, tasks that are not billable are left out instead of running along zero.
    // A task missing from the cache drops out there too, but stays for hours and labor costs.
    const isShown = (id: string) =>
      (!taskFilter || id === taskFilter) && (dataFilter !== 'billableCost' || tasks.get(id)?.billable);
    // A group that loses all its tasks becomes an empty record but keeps its place, so the values
    // still line up with the dates.
    const filter = (totals: TaskTotals) => Object.fromEntries(Object.entries(totals).filter(([id]) => isShown(id)));
    return counted && { totals: filter(counted.totals), groups: counted.groups.map(filter) };
  }, [counted, taskFilter, dataFilter, tasks]);

  // The chart stays mounted without lines while a new range is read, which lets an open card fade
  // out. Only a failure unmounts it.
  return (
    <View style={style}>
      <WorkDayTasksAnalyticsToolbar
        t={t}
        taskFilter={taskFilter}
        dataFilter={dataFilter}
        dateFilter={dateFilter}
        dateRange={dateRange}
        onFilterByTask={setTaskFilter}
        onFilterByData={setMeasure}
        onFilterByDate={(filter, range) => {
          // Filter and range must change together. The filter merely marks the chosen row, the
          // range drives the reading, and for a custom range the one cannot be worked out from the
          // other.
          setDateFilter(filter);
          setDateRange(range);
        }}
      />
      <View style={[AppTheme.row, styles.part]}>
        <Text role="heading" style={AppTheme.sectionTitle}>
          {getDataFilterTitle(dataFilter, t)}
        </Text>
        {!shown && !failed && <Spinner />}
      </View>
      {failed ? (
        <View style={styles.failure}>
          <EmptyText svgId={SvgIds.danger} title={t('common:failed_to_load')} style={styles.wide} />
          <ButtonSmall lightStyle label={t('common:try_again')} onPress={retry} />
        </View>
      ) : (
        <WorkDayTaskAnalyticsChart
          taskTotals={shown?.groups ?? NO_TOTALS}
          startDate={dateRange.start}
          endDate={dateRange.end}
          dataFilter={dataFilter}
        />
      )}
      {showTotals && !failed && (
        <View style={styles.part}>
          <Text role="heading" style={AppTheme.sectionTitle}>
            {t('common:totals')}
          </Text>
          {shown && Object.keys(shown.totals).length === 0 && (
            <Text style={AppTheme.textMeta}>{t('common:no_entries_to_show')}</Text>
          )}
          {shown && <WorkDayTaskTotals taskTotals={shown.totals} showWages={showWages} />}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: spacing('sm'), marginTop: spacing('lg') },
  failure: { alignItems: 'center', paddingBottom: spacing('xxl') },
  wide: { alignSelf: 'stretch' },
});
