import { StyleSheet, View } from 'react-native';
import { useLayoutSize } from '@/components/hooks/hooks';
import { colors, MAX_CONTAINER_WIDTH, spacing } from '@/components/theme';
import type { TotalsData } from '@/domain/records/totals';
import { useAppSelector } from '@/store/hooks';
import { getWorkDayTasksCache, isAdmin } from '@/store/selectors';
import { TotalsDataItem } from './TotalsDataItem';

interface WorkDayTaskTotalsProps {
  /** By task id. */
  taskTotals: Record<string, TotalsData>;
  showWages?: boolean;
}

const GAP = spacing('sm');

/** A card for each task, in two columns where there is room. */
export function WorkDayTaskTotals({ taskTotals, showWages }: WorkDayTaskTotalsProps) {
  const tasks = useAppSelector(getWorkDayTasksCache);
  const adminUser = useAppSelector(isAdmin);
  const { handleLayout, layout } = useLayoutSize();
  const width = layout && layout.width > MAX_CONTAINER_WIDTH ? Math.floor((layout.width - GAP - 1) / 2) : '100%';
  return (
    <View onLayout={handleLayout} style={styles.cards}>
      {Object.entries(taskTotals).map(([id, { duration, cost, billableCost, breakdowns }]) => {
        const { title = 'Unknown Task', color } = tasks.get(id) ?? {};
        return (
          <TotalsDataItem
            key={id}
            title={title}
            color={color || colors.highlight}
            bgColor={color}
            duration={duration}
            laborCost={cost}
            billableCost={billableCost}
            breakdown={breakdowns}
            showWages={showWages}
            adminUser={adminUser}
            style={{ width }}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({ cards: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP } });
