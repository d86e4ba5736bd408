import { memo, useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { TotalsData } from '@/domain/records/totals';
import { deepEqual } from '@/domain/utils/collections';
import { TotalsDataItem } from '@/features/tasks/views';
import { useAppSelector } from '@/store/hooks';
import { getUser } from '@/store/selectors';

interface EmployeeTotalsListProps {
  /** By employee id. */
  employeeTotals: Record<string, TotalsData>;
  showWages?: boolean;
}

/** A card for each person. There may be hundreds, so the rest of the screen does not wait for them. */
export function EmployeeTotalsList({ employeeTotals, showWages }: EmployeeTotalsListProps) {
  const shown = useDeferredValue(employeeTotals, {});
  return (
    <View style={styles.cards}>
      {Object.entries(shown).map(([userId, { duration, cost, breakdowns }]) => (
        <EmployeeCard key={userId} {...{ userId, duration, cost, breakdowns, showWages }} />
      ))}
    </View>
  );
}

interface EmployeeCardProps extends Pick<TotalsData, 'duration' | 'cost' | 'breakdowns'> {
  userId: string;
  showWages?: boolean;
}

// Compared by content: one person's change makes everybody's totals anew.
const EmployeeCard = memo(function EmployeeCard({ userId, duration, cost, breakdowns, showWages }: EmployeeCardProps) {
  const employee = useAppSelector((state) => getUser(state, { userId }));
  const renderTitle = () => (
    <View style={styles.title}>
      <Avatar user={employee} size={26} />
      <Text numberOfLines={1} style={[AppTheme.title, AppTheme.flex]}>
        {employee?.name || 'User'}
      </Text>
    </View>
  );
  return (
    <TotalsDataItem
      hideEmployees
      renderTitle={renderTitle}
      duration={duration}
      laborCost={cost}
      breakdown={breakdowns}
      showWages={showWages}
    />
  );
}, deepEqual);

const styles = StyleSheet.create({ cards: { gap: spacing('sm') }, title: { ...AppTheme.row, gap: spacing('sm') } });
