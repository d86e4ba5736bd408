import { StyleSheet, View } from 'react-native';
import { SvgIds } from '@/components/icons/Icon';
import { TextDot } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import { calcLunchTimeMs } from '@/domain/workDays/durations';
import { endOf } from '@/domain/workDays/shiftSpan';
import { workedOvernight } from '@/domain/workDays/splitOvernightShift';
import { t } from '@/i18n';
import { rowStyles } from './rowStyles';
import { Time } from './Time';
import { TimeDetail } from './TimeDetail';

/** Start, break and end in one line. */
export function WorkDayTimes({ workDay, color }: { workDay: WorkDay; color: string }) {
  const { startTime, endTime, startDate, lunchTime, lunchStartDate } = workDay;
  if (!startTime) return null;
  return (
    <View style={AppTheme.row}>
      <View style={rowStyles.startColumn}>
        <TimeDetail time={startTime} />
      </View>
      {!!(lunchTime || lunchStartDate) && (
        <Time
          icon={SvgIds.coffee}
          iconColor={color}
          duration={calcLunchTimeMs(lunchTime)}
          timerStartDate={lunchStartDate}
          textStyle={styles.breakTime}
        />
      )}
      <View style={rowStyles.endColumn}>{!!endTime && !startDate && <TimeDetail time={endTime} />}</View>
    </View>
  );
}

/** Names the day on which a night ends; in the second half of a split one, that on which it began. */
export function OvernightLine({ workDay }: { workDay: WorkDay }) {
  const { overnightStartDate } = workDay;
  const otherDay = overnightStartDate || findEndDay(workDay);
  if (!otherDay) return null;
  const date = localizedMoment(otherDay).format('MMM Do');
  return (
    <View style={[AppTheme.row, styles.overnight]}>
      <TextDot size={4} color={colors.textMeta} style={styles.dot} />
      <Text style={[AppTheme.textSmallMeta, AppTheme.flex]}>
        {t(overnightStartDate ? 'work_day:overnight_starts_date' : 'work_day:overnight_ends_date', { date })}
      </Text>
    </View>
  );
}

function findEndDay(workDay: WorkDay): string | null | undefined {
  if (workDay.overnightEndDate) return workDay.overnightEndDate;
  return !workDay.startDate && workedOvernight(workDay) ? toDay(endOf(workDay)) : undefined;
}

const styles = StyleSheet.create({
  breakTime: { ...AppTheme.subtitle, color: colors.textMeta },
  overnight: { gap: spacing('sm'), marginTop: spacing('xs') },
  dot: { lineHeight: AppTheme.textSmall.lineHeight },
});
