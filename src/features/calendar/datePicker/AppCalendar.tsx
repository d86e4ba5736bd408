import { useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useToday } from '@/components/hooks/clock';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { DateRangeModes } from '@/domain/constants';
import { addMonths, type DateInput, type Dayjs, toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { findMonthlyRange } from '@/domain/dates/payPeriods';
import { t } from '@/i18n';
import { useDayKeys } from '../access/useDayKeys';
import { buildDatesFromRange, daysOfWeek, splitIntoWeeks } from '../ranges';
import { toDateValue } from './dateValue';
import { type MarkedDates, MONTH_ROW_HEIGHT, MonthDay } from './MonthDay';

export interface AppCalendarProps {
  /** The day it opens on; later changes are not followed. */
  date?: DateInput | null;
  /** Gets each pressed day, at its local midnight. */
  setDate?: (date: Dayjs) => void;
  showHeader?: boolean;
  markedDates?: MarkedDates;
  /** Draws the marks as one band. */
  markingType?: 'period';
  style?: StyleProp<ViewStyle>;
}

export const CALENDAR_MAX_WIDTH = 400;

/** One month to pick a day from. */
export function AppCalendar({ date, setDate, showHeader = true, markedDates, markingType, style }: AppCalendarProps) {
  const [held, setHeld] = useState(() => toDay(toDateValue(date)));
  // The month that shows is that of the day which the arrow keys stand on.
  const [cursor, setCursor] = useState(held);
  const keys = useDayKeys(cursor, setCursor);
  const { start, end } = findMonthlyRange(cursor);
  const weeks = useMemo(() => splitIntoWeeks(buildDatesFromRange(start, end, DateRangeModes.monthly)), [start, end]);
  const titleId = useDialogTitleId();
  const today = useToday();

  const press = (day: string) => {
    setHeld(day);
    setCursor(day);
    setDate?.(toDateValue(day));
  };
  const addMonth = (months: number) => () => setCursor((day) => addMonths(day, months));
  return (
    <View style={[styles.calendar, style]}>
      {showHeader && (
        <View style={styles.header}>
          <Text style={AppTheme.textSmallWhite}>{localizedMoment(held).format('YYYY')}</Text>
          <Text style={AppTheme.titleExtraLargeWhite}>{localizedMoment(held).format('ddd, MMMM D')}</Text>
        </View>
      )}
      <View style={styles.month}>
        <MonthArrow dir={isRTL ? 'right' : 'left'} onPress={addMonth(-1)} />
        <Text id={titleId} aria-live="polite" style={[AppTheme.titleMedium, styles.monthTitle]}>
          {localizedMoment(start).format('MMMM YYYY')}
        </Text>
        <MonthArrow dir={isRTL ? 'left' : 'right'} onPress={addMonth(1)} />
      </View>
      <View aria-hidden style={styles.weekDays}>
        {daysOfWeek(start).map((day) => (
          <Text key={day} numberOfLines={1} allowFontScaling={false} style={styles.weekDay}>
            {localizedMoment(day).format('ddd')}
          </Text>
        ))}
      </View>
      <View {...keys} style={styles.grid}>
        {weeks.map((week) => (
          <View key={week[0]?.formattedDate} style={AppTheme.row}>
            {week.map((day) => (
              <MonthDay
                key={day.formattedDate}
                {...day}
                mark={markedDates?.[day.formattedDate]}
                inPeriod={markingType === 'period'}
                isToday={day.formattedDate === today}
                isTabStop={day.formattedDate === cursor}
                isHeld={day.formattedDate === held}
                onPress={press}
              />
            ))}
          </View>
        ))}
      </View>
    </View>
  );
}

export const MonthArrow = ({ dir, onPress }: { dir: 'left' | 'right'; onPress: () => void }) => (
  <QuietSurface
    accessibilityLabel={t((dir === 'left') === isRTL ? 'common:next' : 'common:prev')}
    hoverStyle={AppTheme.lightGreyContainer}
    onPress={onPress}
    style={styles.arrow}
  >
    <Icon svgId={dir === 'left' ? SvgIds.arrowLeft : SvgIds.arrowRight} size={iconSize('md')} tint={colors.highlight} />
  </QuietSurface>
);

const styles = StyleSheet.create({
  calendar: { width: '100%', maxWidth: CALENDAR_MAX_WIDTH, backgroundColor: colors.white },
  header: { paddingHorizontal: spacing('xl'), paddingVertical: spacing('lg'), backgroundColor: colors.highlight },
  month: { ...AppTheme.rowBetween, paddingHorizontal: spacing('md'), paddingVertical: spacing('sm') },
  monthTitle: { color: colors.highlight },
  arrow: { ...AppTheme.alignCenter, width: MONTH_ROW_HEIGHT, height: MONTH_ROW_HEIGHT, borderRadius: MONTH_ROW_HEIGHT },
  weekDays: { ...AppTheme.row, paddingHorizontal: spacing('md'), paddingBottom: spacing('xs') },
  weekDay: { ...AppTheme.textSmall, ...AppTheme.centerText, flex: 1, color: colors.empty },
  // Room for six weeks, so that the arrows stay under the finger from month to month.
  grid: { height: 6 * MONTH_ROW_HEIGHT, paddingHorizontal: spacing('md') },
});
