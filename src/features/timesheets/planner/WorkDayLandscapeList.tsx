import { createContext, type ReactElement, type ReactNode, useDeferredValue, useMemo, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLayoutSize } from '@/components/hooks/hooks';
import { ACTION_BUTTON_CONTAINER_SPACE, AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { WorkDayTotalFilters } from '@/domain/constants';
import type { DateRange } from '@/domain/records/dateRange';
import { useAppSelector } from '@/store/hooks';
import { TotalsFilterButtons } from '../totals/TotalsFilterButtons';
import { WorkDayTotalChartContainer } from '../totals/WorkDayTotalChartContainer';

interface TotalsCardProps {
  currentDate: string;
  currentDateRange: DateRange;
  jobId?: string;
  userId?: string;
}

interface WorkDayLandscapeListProps extends TotalsCardProps {
  /** The room for the headers that lie over it. */
  topOffset: number;
  /** The list of the day. */
  children: ReactNode;
}

interface Landscape {
  /** Stands beside the rows and scrolls with them. */
  aside: ReactElement;
  asideStyle: ViewStyle;
  contentStyle: ViewStyle;
}

/** The day's list scrolls the whole page: inside another scroll view it would have to render all its rows at once. */
export const LandscapeContext = createContext<Landscape | null>(null);

const GAP = spacing('xl');
export const MAX_TOTALS_WIDTH = 440;

/** The body of a wide planner: the day's list, and beside it the totals. */
export function WorkDayLandscapeList(props: WorkDayLandscapeListProps) {
  const { currentDate, currentDateRange, jobId, userId, topOffset } = props;
  const { width } = useDimensions({ withDrawer: true });
  const { layout, handleLayout } = useLayoutSize();
  const totalsHeight = layout?.height ?? 0;
  const landscape = useMemo((): Landscape => {
    const top = topOffset + GAP;
    const totalsWidth = Math.min((width - 3 * GAP) / 2, MAX_TOTALS_WIDTH);
    return {
      aside: <TotalsCard {...{ currentDate, currentDateRange, jobId, userId }} onLayout={handleLayout} />,
      asideStyle: { position: 'absolute', top, end: GAP, width: totalsWidth },
      contentStyle: {
        minHeight: top + totalsHeight + ACTION_BUTTON_CONTAINER_SPACE,
        paddingTop: top,
        paddingStart: GAP,
        paddingEnd: totalsWidth + 2 * GAP,
      },
    };
  }, [currentDate, currentDateRange, jobId, userId, topOffset, width, totalsHeight, handleLayout]);
  return <LandscapeContext value={landscape}>{props.children}</LandscapeContext>;
}

function TotalsCard(props: TotalsCardProps & { onLayout: (event: LayoutChangeEvent) => void }) {
  const { jobId, userId } = props;
  // The rows of another day do not wait for a card for each person.
  const currentDate = useDeferredValue(props.currentDate);
  const dateRangeMode = useAppSelector((state) => state.dates.dateRangeMode);
  const [filter, setFilter] = useState<WorkDayTotalFilters>(WorkDayTotalFilters.day);
  const day = useMemo(() => ({ start: currentDate, end: currentDate }), [currentDate]);
  return (
    <View onLayout={props.onLayout} style={styles.card}>
      <TotalsFilterButtons
        totalsFilter={filter}
        setTotalsFilter={setFilter}
        initialTotalsFilter={WorkDayTotalFilters.day}
        dateRangeMode={dateRangeMode}
        style={styles.filters}
      />
      <WorkDayTotalChartContainer
        {...{ jobId, userId }}
        dateRange={filter === WorkDayTotalFilters.day ? day : props.currentDateRange}
        hideChart
        hidePayPeriodTitle
        hidePaid={!userId}
        hideEmployeeTotals={Boolean(userId)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...AppTheme.card, paddingVertical: spacing('lg') },
  filters: { marginHorizontal: spacing('lg'), marginBottom: spacing('md') },
});
