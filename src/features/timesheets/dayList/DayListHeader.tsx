import { StyleSheet, View } from 'react-native';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { TimeOffPreview } from '@/features/time-off/views';
import { WorkDayTotalsListHeaderContainer } from '../totals/WorkDayTotalsListHeader';
import type { DayListProps } from './WorkDayRows';

interface DayListHeaderProps extends Pick<
  DayListProps,
  'dateKey' | 'currentDate' | 'onTimeOffPress' | 'onTotalsPress'
> {
  userId?: string;
  jobId?: string;
  hideTotals?: boolean;
}

/** The cards over a day's rows: who is off, and the totals where they do not stand beside the list. */
export function DayListHeader(props: DayListHeaderProps) {
  const { dateKey, currentDate, userId, jobId } = props;
  const { webLayout } = useDimensions();
  const withTotals = !webLayout && !props.hideTotals;
  return (
    <View>
      <TimeOffPreview
        date={currentDate}
        userId={userId}
        onPress={props.onTimeOffPress}
        style={webLayout ? styles.overCard : [AppTheme.timeOffPreviewListHeader, withTotals && styles.overTotals]}
      />
      {withTotals && (
        <WorkDayTotalsListHeaderContainer
          {...{ dateKey, userId, jobId }}
          startDate={currentDate}
          endDate={currentDate}
          onPress={props.onTotalsPress}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  overCard: { marginBottom: spacing('md') },
  overTotals: { marginBottom: 0 },
});
