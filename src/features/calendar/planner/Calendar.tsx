import { memo, type ReactNode, use, useCallback, useEffect } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { Spinner } from '@/components/feedback/Spinner';
import { useOnChange } from '@/components/hooks/hooks';
import { useInverseSharedValue } from '@/components/motion/animations';
import { clipped, pageInView } from '@/components/scrolling/pager';
import { AppTheme, colors, DATE_RANGE_SUMMARY_HEIGHT } from '@/components/theme';
import { ROW_HEIGHT, WEEK_DAY_HEIGHT } from '@/components/theme/calendarSizes';
import { useDimensions } from '@/components/theme/useDimensions';
import type { DateKeys } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import { formatDateRange } from '@/domain/utils/format';
import { useAppDispatch } from '@/store/hooks';
import { useDayKeys } from '../access/useDayKeys';
import { InfiniteList, type InfinitePage } from '../pager/InfiniteList';
import { HeaderOverlay, SwipeTapView } from '../pager/overlays';
import { usePages } from '../pager/usePages';
import { isSingleWeek, numberOfVisualDates } from '../ranges';
import { changeDate, stepRange } from '../selection';
import { CalendarContext, useRoomBelowCalendar } from './CalendarContext';
import { Dates, WeekDays } from './Dates';
import { DateSelectHeader } from './DateSelectHeader';
import type { MarksOf } from './dayMarks';
import { useOpening } from './useOpening';
import { useShownRanges } from './useShownRanges';

interface CalendarProps extends MarksOf {
  dateKey: DateKeys;
  /** Its header is the screen's top bar. */
  isScreenHeader?: boolean;
  headerRight?: () => ReactNode;
  /** 1 at full size, 0 when the list below has scrolled it away. */
  scrollTrans?: SharedValue<number>;
  /** For a band under the weeks of the open calendar. */
  renderDateSummary?: () => ReactNode;
  /** Leaves the rest of its width to what stands beside the weeks. */
  weeksWidth?: number;
  /** The day to select when it first shows. */
  initialDate?: string | null;
}

/** The calendar of a planner: the week of the selected day, which opens to its whole pay period or month. */
export const Calendar = memo(function Calendar(props: CalendarProps) {
  const { dateKey, userId, jobId, isScreenHeader, headerRight, renderDateSummary, weeksWidth } = props;
  const dispatch = useAppDispatch();
  const { height: windowHeight } = useDimensions();
  const { day, ranges, mode, payPeriod } = useShownRanges(dateKey, props.initialDate);
  const [, range] = ranges;
  const grid = { dateRangeMode: mode, companyPayPeriod: payPeriod };
  const rowOf = ({ start }: DateRange, inside: string) =>
    Math.floor((numberOfVisualDates(mode, payPeriod, start, inside) - 1) / 7);

  const weeksHeight = (rowOf(range, range.end) + 1) * ROW_HEIGHT;
  const maxHeight = WEEK_DAY_HEIGHT + weeksHeight + (renderDateSummary ? DATE_RANGE_SUMMARY_HEIGHT : 0);
  const fullSize = useSharedValue(1);
  const scrollTrans = props.scrollTrans ?? fullSize;
  const { isOpen, canOpen, setOpen, height, openDragAnimation, pan } = useOpening(maxHeight, scrollTrans);
  const close = useCallback(() => setOpen(false), [setOpen]);
  const { closeRef, setOpenHeight } = use(CalendarContext);
  useEffect(() => {
    if (closeRef) closeRef.current = isOpen ? close : undefined;
  }, [closeRef, isOpen, close]);
  useEffect(() => setOpenHeight?.(maxHeight), [setOpenHeight, maxHeight]);
  const hasRoomBelow = useRoomBelowCalendar();
  useOnChange(isSingleWeek(mode, payPeriod), (single) => single && close());

  const select = (selected: string) => dispatch(changeDate(dateKey, selected));
  const keys = useDayKeys(day, select);
  const onStep = useCallback((step: 1 | -1) => dispatch(stepRange(dateKey, step)), [dispatch, dateKey]);
  const pages = usePages(ranges, onStep);
  // Closed, a side page shows the week of the day that a swipe to it selects.
  const renderPage = ({ item, index }: InfinitePage<DateRange | undefined>) =>
    item ? (
      <RaisedWeeks row={rowOf(item, [item.end, day, item.start][index] ?? day)} open={openDragAnimation}>
        <Dates {...grid} dateRange={item} dateKey={dateKey} userId={userId} jobId={jobId} />
      </RaisedWeeks>
    ) : (
      <Loading />
    );

  const bodyStyle = useAnimatedStyle(() => ({ height: height.get() }));
  const weeksStyle = useAnimatedStyle(() => ({
    height: ROW_HEIGHT + openDragAnimation.get() * (weeksHeight - ROW_HEIGHT),
  }));
  const summaryStyle = useAnimatedStyle(() => ({ opacity: openDragAnimation.get() }));
  const folded = useInverseSharedValue(scrollTrans);
  const headerColor = isScreenHeader ? colors.header : colors.darkGrey;
  const calendar = (
    <View collapsable={false}>
      {isOpen && !hasRoomBelow && (
        <SwipeTapView onTap={close} onSwipeUp={close} style={[styles.cover, { height: windowHeight }]} />
      )}
      <DateSelectHeader
        {...{ dateKey, isOpen, isScreenHeader, headerColor, headerRight }}
        dateRange={range}
        openAnimation={openDragAnimation}
        hideOpenArrow={!canOpen}
        onPress={() => setOpen(!isOpen)}
        goToToday={() => select(toDay())}
      />
      <Animated.View style={[styles.body, bodyStyle]}>
        {renderDateSummary && (
          <Animated.View style={[styles.summary, summaryStyle]}>
            <View {...pageInView(isOpen)} style={styles.band}>
              <View style={{ width: weeksWidth }}>{renderDateSummary()}</View>
            </View>
          </Animated.View>
        )}
        <View style={{ width: weeksWidth }}>
          <WeekDays {...grid} dateRange={range} />
          <Animated.View style={[styles.weeks, weeksStyle]}>
            <View {...keys} style={AppTheme.flex}>
              <InfiniteList
                {...pages}
                keyExtractor={formatDateRange}
                renderItem={renderPage}
                DelayComponent={Loading}
              />
            </View>
          </Animated.View>
        </View>
        <HeaderOverlay color={headerColor} opacity={folded} />
      </Animated.View>
    </View>
  );
  return Platform.OS === 'web' ? calendar : <GestureDetector gesture={pan}>{calendar}</GestureDetector>;
});

/** Moves a grid up as the calendar closes, until one of its rows stands at the top. */
function RaisedWeeks({ row, open, children }: { row: number; open: SharedValue<number>; children: ReactNode }) {
  const place = useAnimatedStyle(() => ({ transform: [{ translateY: -ROW_HEIGHT * row * (1 - open.get()) }] }));
  return <Animated.View style={place}>{children}</Animated.View>;
}

const Loading = () => (
  <View style={[AppTheme.flex, AppTheme.alignCenter]}>
    <Spinner />
  </View>
);

const styles = StyleSheet.create({
  cover: { position: 'absolute', top: 0, start: 0, end: 0 },
  body: { ...clipped, backgroundColor: colors.white },
  weeks: { backgroundColor: colors.white },
  summary: { position: 'absolute', bottom: 0, start: 0, end: 0, height: DATE_RANGE_SUMMARY_HEIGHT },
  band: { ...AppTheme.borderLightBottom, ...AppTheme.lightGreyContainer, flex: 1, justifyContent: 'center' },
});
