import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { TextDot } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, fontWeightStyle, spacing } from '@/components/theme';
import { WEEKDAY_LETTERS } from '@/domain/dates/dateRanges';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Schedule } from '@/domain/records/schedule';
import { scheduleHasMaster } from '@/domain/schedules/scheduleDates';

/** The week days and the span of a series; nothing for a schedule of one day. */
export function ScheduleRange({ schedule, style }: { schedule: Schedule; style?: StyleProp<ViewStyle> }) {
  if (!scheduleHasMaster(schedule)) return null;
  return (
    <View style={[styles.range, style]}>
      <View style={styles.days}>
        {schedule.weekDays?.map((weekDay) => (
          <Text key={weekDay} style={styles.day}>
            {WEEKDAY_LETTERS[weekDay]}
          </Text>
        ))}
      </View>
      <Text style={AppTheme.textSmall}>{localizedMoment(schedule.startDate).format('MMM D')}</Text>
      <TextDot size={4} />
      <Text style={AppTheme.textSmall}>{localizedMoment(schedule.endDate).format('MMM D')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  range: { ...AppTheme.row, flexWrap: 'wrap', gap: spacing('xs') },
  days: {
    ...AppTheme.row,
    gap: spacing('sm'),
    marginEnd: spacing('sm'),
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('xxs'),
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.lightGrey,
  },
  day: { ...AppTheme.textExtraSmall, ...fontWeightStyle('semibold') },
});
