import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import type { PeriodMark } from '@/domain/dates/dateRanges';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { chosenState } from '../access/chosenState';
import type { CalendarDay } from '../ranges';

/** A day's disc, or its piece of a range's band. */
export interface DayMark extends Partial<PeriodMark> {
  selected?: boolean;
  selectedColor?: string;
}

export type MarkedDates = Partial<Record<string, DayMark>>;

interface MonthDayProps extends CalendarDay {
  mark?: DayMark;
  inPeriod: boolean;
  isToday: boolean;
  isTabStop: boolean;
  /** The day that was pressed last, or that the calendar opened on. */
  isHeld: boolean;
  onPress: (day: string) => void;
}

export const MONTH_ROW_HEIGHT = 44;
const DISC = 38;

export const MonthDay = memo(function MonthDay(props: MonthDayProps) {
  const { date, formattedDate, placeholder, mark, inPeriod, isToday, isTabStop, isHeld, onPress } = props;
  const isChosen = Boolean(inPeriod ? mark : mark?.selected);
  const fill = inPeriod ? periodFill(mark) : mark?.selected && (mark.selectedColor ?? colors.highlightSecondary);
  return (
    <View style={styles.cell}>
      {inPeriod && mark && (
        <View style={[styles.band, mark.startingDay && styles.bandStart, mark.endingDay && styles.bandEnd]} />
      )}
      <QuietSurface
        {...surface({ enter: isHeld && isChosen ? 'dialog' : undefined })}
        {...chosenState(isChosen)}
        accessibilityLabel={localizedMoment(formattedDate).format('dddd, LL')}
        tabIndex={isTabStop ? 0 : -1}
        hitSlop={spacing('xs')}
        hoverStyle={!fill && AppTheme.lightGreyContainer}
        onPress={() => onPress(formattedDate)}
        style={[styles.disc, isToday && styles.today, !!fill && { backgroundColor: fill, borderWidth: 0 }]}
      >
        <Text
          allowFontScaling={false}
          style={[placeholder && styles.outside, isToday && AppTheme.altText, !!fill && AppTheme.titleWhite]}
        >
          {date}
        </Text>
      </QuietSurface>
    </View>
  );
});

const periodFill = (mark?: DayMark) => (mark?.startingDay || mark?.endingDay) && mark.color;

const styles = StyleSheet.create({
  cell: { ...AppTheme.alignCenter, flex: 1, height: MONTH_ROW_HEIGHT },
  disc: { ...AppTheme.alignCenter, width: DISC, height: DISC, borderRadius: DISC / 2 },
  today: { borderWidth: 1, borderColor: colors.highlight },
  outside: { color: colors.empty },
  band: { position: 'absolute', start: 0, end: 0, height: DISC, backgroundColor: colors.highlightFaded },
  bandStart: { start: '50%' },
  bandEnd: { end: '50%' },
});
