import { memo, useCallback } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors } from '@/components/theme';
import { DAY_HEIGHT, ROW_HEIGHT } from '@/components/theme/calendarSizes';
import { surface } from '@/components/theme/surface';
import type { DateKeys } from '@/domain/constants';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { RootState } from '@/store/rootReducer';
import { getFeatures, holidayForDate, recordedSingleDate } from '@/store/selectors';
import { chosenState } from '../access/chosenState';
import type { CalendarDay } from '../ranges';
import { changeDate, getSelectedDay } from '../selection';
import { getDayMarks, getDiscs, type MarksOf } from './dayMarks';

interface DateProps extends CalendarDay, MarksOf {
  dateKey: DateKeys;
}

/** One day of the calendar. It reads its own marks, so that a change to another day leaves it alone. */
export const Date = memo(function Date({ date, formattedDate, placeholder, dateKey, userId, jobId }: DateProps) {
  const dispatch = useAppDispatch();
  // One selector for all renders: React keeps the one of the render before, and that keeps the whole state of its time.
  const select = useCallback(
    (state: RootState) => ({
      selected: getSelectedDay(state, dateKey) === formattedDate,
      record: recordedSingleDate(state, { formattedDate, userId, jobId }),
      holiday: Boolean(holidayForDate(state, { currentDate: formattedDate })),
    }),
    [dateKey, formattedDate, userId, jobId],
  );
  const { selected, record, holiday } = useAppSelector(select, shallowEqual);
  const marks = getDayMarks(record, { userId, jobId }, useAppSelector(getFeatures));
  const label = [
    localizedMoment(formattedDate).format('dddd, LL'),
    marks.worked && t('common:worked'),
    marks.scheduled && t('common:schedule'),
    marks.timeOff && t('common:time_off'),
    holiday && t('common:stat_holiday'),
  ];
  return (
    <QuietSurface
      {...surface({ focus: 'inside' })}
      {...chosenState(selected)}
      accessibilityLabel={label.filter(Boolean).join(', ')}
      tabIndex={selected ? 0 : -1}
      pressedStyle={null}
      onPress={() => dispatch(changeDate(dateKey, formattedDate))}
      style={styles.cell}
    >
      <View needsOffscreenAlphaCompositing={placeholder} style={[styles.discs, placeholder && styles.faded]}>
        {getDiscs({ ...marks, holiday, selected }, DAY_HEIGHT).map(({ color, size }) => (
          <View key={size} style={[styles.disc, { width: size, height: size, backgroundColor: colors[color] }]} />
        ))}
      </View>
      <Text
        allowFontScaling={false}
        style={placeholder ? styles.outside : marks.worked || selected ? styles.onColor : styles.number}
      >
        {date}
      </Text>
    </QuietSurface>
  );
});

const isWeb = Platform.OS === 'web';

const styles = StyleSheet.create({
  cell: { ...AppTheme.alignCenter, flex: 1, height: ROW_HEIGHT, borderRadius: BORDER_RADIUS },
  disc: { position: 'absolute', borderRadius: ROW_HEIGHT },
  discs: { ...AppTheme.alignCenter, ...StyleSheet.absoluteFill },
  // The number is not: it is read in the sun too.
  faded: { opacity: 0.25 },
  outside: isWeb ? AppTheme.textMeta : AppTheme.textSmallMeta,
  number: isWeb ? AppTheme.text : AppTheme.textSmall,
  onColor: isWeb ? AppTheme.titleWhite : AppTheme.titleSmallWhite,
});
