import { memo, useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { WhenNear } from '@/components/scrolling/WhenNear';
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
export const EmployeeTotalsList = memo(function EmployeeTotalsList({
  employeeTotals,
  showWages,
}: EmployeeTotalsListProps) {
  const shown = Object.entries(useDeferredValue(employeeTotals, {}));
  const height = showWages ? CARD_HEIGHT.withWages : CARD_HEIGHT.hoursOnly;
  return (
    <View style={styles.cards}>
      {shown.map(([userId, { duration, cost, breakdowns }]) => {
        const card = <EmployeeCard key={userId} {...{ userId, duration, cost, breakdowns, showWages }} />;
        return shown.length > SMALL_CREW ? (
          <WhenNear key={userId} height={height}>
            {card}
          </WhenNear>
        ) : (
          card
        );
      })}
    </View>
  );
});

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

/** Up to here all cards are rendered at once, so that the browser's search finds them. */
const SMALL_CREW = 30;
const CARD_HEIGHT = { withWages: 165, hoursOnly: 90 };

const styles = StyleSheet.create({ cards: { gap: spacing('sm') }, title: { ...AppTheme.row, gap: spacing('sm') } });
