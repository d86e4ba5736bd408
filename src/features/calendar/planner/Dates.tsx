import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, fontWeightStyle, spacing } from '@/components/theme';
import { hasLargeDays, WEEK_DAY_HEIGHT, WEEK_WIDTH } from '@/components/theme/calendarSizes';
import { useDimensions } from '@/components/theme/useDimensions';
import type { DateKeys, DateRangeModes } from '@/domain/constants';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { DateRange } from '@/domain/records/dateRange';
import { buildDatesFromRange, splitIntoWeeks } from '../ranges';
import { Date } from './Date';
import type { MarksOf } from './dayMarks';

interface GridProps {
  dateRange: DateRange;
  dateRangeMode: DateRangeModes;
  companyPayPeriod?: string;
}

/** The weeks of one range. */
export const Dates = memo(function Dates(props: GridProps & MarksOf & { dateKey: DateKeys }) {
  const { dateKey, userId, jobId } = props;
  return (
    <Columns>
      {weeksOf(props).map((week) => (
        <View key={week[0]?.formattedDate} style={AppTheme.row}>
          {week.map((day) => (
            <Date key={day.formattedDate} {...day} dateKey={dateKey} userId={userId} jobId={jobId} />
          ))}
        </View>
      ))}
    </Columns>
  );
});

/** The names over the columns. */
export const WeekDays = memo(function WeekDays(props: GridProps) {
  return (
    <Columns>
      <View aria-hidden style={styles.names}>
        {weeksOf(props)[0]?.map(({ formattedDate }) => (
          <Text key={formattedDate} numberOfLines={1} allowFontScaling={false} style={styles.name}>
            {localizedMoment(formattedDate).format('ddd')}
          </Text>
        ))}
      </View>
    </Columns>
  );
});

const weeksOf = ({ dateRange, dateRangeMode, companyPayPeriod }: GridProps) =>
  splitIntoWeeks(buildDatesFromRange(dateRange.start, dateRange.end, dateRangeMode, companyPayPeriod));

/** Seven columns share the width that there is, up to that of a week. */
function Columns({ children }: { children: ReactNode }) {
  const { webLayout } = useDimensions();
  return (
    <View style={webLayout ? styles.wide : styles.narrow}>
      <View style={styles.week}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  narrow: { alignItems: 'center', paddingHorizontal: spacing('xs') },
  wide: { paddingHorizontal: spacing('sm') },
  week: { width: '100%', maxWidth: WEEK_WIDTH },
  names: { flexDirection: 'row', alignItems: 'flex-end', height: WEEK_DAY_HEIGHT },
  name: {
    ...(hasLargeDays ? AppTheme.textSmall : AppTheme.textExtraSmall),
    ...fontWeightStyle('medium'),
    ...AppTheme.centerText,
    flex: 1,
    color: colors.textMeta,
  },
});
