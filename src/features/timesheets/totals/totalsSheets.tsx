import { type ReactNode, useState } from 'react';
import { Platform, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { spacing } from '@/components/theme';
import { WorkDayTotalFilters } from '@/domain/constants';
import type { DateRange } from '@/domain/records/dateRange';
import type { TotalsData } from '@/domain/records/totals';
import { t } from '@/i18n';
import type { TotalsScope } from './useTotals';
import { type TotalsChartOptions, WorkDayTotalChart, type WorkDayTotalChartProps } from './WorkDayTotalChart';
import { WorkDayTotalChartContainer } from './WorkDayTotalChartContainer';

interface SheetProps {
  visible: boolean;
  onRequestClose: () => void;
  title?: string;
}

interface SelectorProps extends TotalsChartOptions, Omit<TotalsScope, 'dateRange'> {
  currentDate: string;
  currentDateRange: DateRange;
}

interface TotalsChartSheetProps extends SheetProps, Omit<WorkDayTotalChartProps, 'totals'> {
  totals?: TotalsData | null;
}

/** A planner's totals, of its day or of its range. */
export const WorkDayTotalChartModal = ({ visible, onRequestClose, title, ...selector }: SheetProps & SelectorProps) => (
  <Sheet {...{ visible, onRequestClose, title }} maxWidth={1200}>
    <WorkDayTotalsSelector key={selector.initialTotalsFilter} {...selector} />
  </Sheet>
);

/** Totals that the caller has computed. */
export const TotalsChartSheet = ({ visible, onRequestClose, title, totals, ...chart }: TotalsChartSheetProps) => (
  <Sheet {...{ visible, onRequestClose, title }} maxWidth={1000}>
    {totals && <WorkDayTotalChart {...chart} totals={totals} />}
  </Sheet>
);

function WorkDayTotalsSelector({ currentDate, currentDateRange, ...chart }: SelectorProps) {
  const [filter, setFilter] = useState(chart.initialTotalsFilter ?? WorkDayTotalFilters.range);
  const dateRange = filter === WorkDayTotalFilters.day ? { start: currentDate, end: currentDate } : currentDateRange;
  return (
    <WorkDayTotalChartContainer {...chart} dateRange={dateRange} totalsFilter={filter} setTotalsFilter={setFilter} />
  );
}

function Sheet(props: SheetProps & { maxWidth: number; children: ReactNode }) {
  const { visible, onRequestClose, title = t('common:work_day_totals'), maxWidth, children } = props;
  const { bottom } = useSafeAreaInsets();
  return (
    <FullBottomSheetModal
      tapToDismiss
      visible={visible}
      onRequestClose={onRequestClose}
      onLeave={onRequestClose}
      containerStyle={isWeb && { maxWidth }}
      // Without wages there is nothing to press inside, and the arrow keys still have to scroll.
      scrollViewProps={{ tabIndex: 0 }}
      headerComponent={() => <ModalTitleHeader title={title} onRequestClose={onRequestClose} />}
    >
      <View style={{ paddingTop: isWeb ? spacing('md') : 0, paddingBottom: bottom + spacing('md') }}>{children}</View>
    </FullBottomSheetModal>
  );
}

const isWeb = Platform.OS === 'web';
