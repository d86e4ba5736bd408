import { useAppSelector } from '@/store/hooks';
import { type TotalsScope, useTotals } from './useTotals';
import { type TotalsChartOptions, WorkDayTotalChart } from './WorkDayTotalChart';

/** The totals chart with the totals that the store has for a range. */
export function WorkDayTotalChartContainer({ userId, jobId, ...props }: TotalsChartOptions & TotalsScope) {
  const dateRangeMode = useAppSelector((state) => state.dates.dateRangeMode);
  const totals = useTotals({ dateRange: props.dateRange, userId, jobId });
  return <WorkDayTotalChart {...props} {...totals} dateRangeMode={dateRangeMode} />;
}
