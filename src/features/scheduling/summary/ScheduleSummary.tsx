import { useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedScrollHandler, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EmptyTextInline } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { distanceFromStart } from '@/components/scrolling/sideways';
import { isRTL } from '@/components/theme/direction';
import { useDimensions } from '@/components/theme/useDimensions';
import { sortEmployees } from '@/domain/company/people';
import { toDay } from '@/domain/dates/dates';
import type { Employee } from '@/domain/records/people';
import type { Schedule } from '@/domain/records/schedule';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getJobs } from '@/store/selectors/getters';
import { emptyArray } from '@/store/selectors/memoKeys';
import { selectEmployeesWithOwner } from '@/store/selectors/people';
import { getScheduleSummary } from '@/store/selectors/schedules';
import { ValueSurface } from '../sections/ValueSurface';
import { SummaryBlockColumn, wholeWords } from './SummaryBlockColumn';
import {
  BLOCK_HEIGHT,
  COLUMN_GAP,
  formatHour,
  getColumnWidth,
  getInitialHour,
  HOURS,
  HOURS_COLUMN_WIDTH,
  NAME_WIDTH,
} from './timeline';

interface ScheduleSummaryProps {
  date: string;
  jobId?: string | null;
  userId?: string | null;
  /** With a `userId`, those who share that person's schedules get their columns too. */
  showColleagues?: boolean;
  /** The window's unless given. */
  width?: number;
  /** What a day without columns says. */
  emptyTitle?: string;
  disableEmptyPlaceholder?: boolean;
  onScheduleSelect?: (schedule: Schedule) => void;
  onEmployeeSelect?: (employee: Employee) => void;
  style?: StyleProp<ViewStyle>;
}

/** The schedules of a day on a timeline, a column for each person. Its host loads the day. */
export function ScheduleSummary(props: ScheduleSummaryProps) {
  const { date, jobId, userId, showColleagues, onScheduleSelect, onEmployeeSelect } = props;
  const window = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const jobs = useAppSelector(getJobs);
  const employees = useAppSelector(selectEmployeesWithOwner);
  const { summary, timeline } = useAppSelector((state) =>
    getScheduleSummary(state, { currentDate: date, jobId, userId }),
  );
  const people = useMemo(() => {
    const ids = Object.keys(summary).filter((id) => !userId || showColleagues || id === userId);
    return sortEmployees(ids.flatMap((id) => employees[id] ?? []));
  }, [summary, employees, userId, showColleagues]);
  const width = getColumnWidth(props.width ?? window.width, people.length);
  const isTight = width < NAME_WIDTH;

  const hours = useRef<Animated.ScrollView>(null);
  const scrollToInitialPosition = () => {
    const hour = getInitialHour(timeline, date === toDay() ? new Date().getHours() : undefined);
    if (hour !== undefined) hours.current?.scrollTo({ y: hour * BLOCK_HEIGHT });
  };
  const onColumnsChange = useEffectEvent(scrollToInitialPosition);
  useEffect(() => onColumnsChange(), [date, people.length]);
  const { onScrollSideways, onScrollDown, pinned, rule } = useScrollOffsets();

  // Names and columns scroll sideways as one, so that the bar for it is always in sight; the hours hold their place.
  return (
    <Animated.ScrollView
      horizontal
      bounces={false}
      showsHorizontalScrollIndicator={Platform.OS === 'web'}
      scrollEventThrottle={16}
      onScroll={onScrollSideways}
      style={[AppTheme.container, props.style]}
      contentContainerStyle={AppTheme.flexGrow}
    >
      <View style={AppTheme.flexGrow}>
        <View style={styles.heads}>
          <Animated.View style={[styles.gutter, pinned]} />
          {people.map((employee) => (
            <ValueSurface
              key={employee.id}
              onPress={onEmployeeSelect && (() => onEmployeeSelect(employee))}
              style={isTight ? [styles.tightHead, { width: width + COLUMN_GAP }] : [styles.head, { width }]}
            >
              <View aria-hidden>
                <Avatar user={employee} size={30} />
              </View>
              <Text numberOfLines={2} style={[isTight ? AppTheme.textExtraSmall : AppTheme.textSmall, wholeWords]}>
                {employee.name}
              </Text>
            </ValueSurface>
          ))}
          {people.length === 0 && !props.disableEmptyPlaceholder && (
            <EmptyTextInline
              icon={SvgIds.schedules}
              iconSize={22}
              title={props.emptyTitle ?? t('timeSheet:no_schedule_on_day')}
            />
          )}
        </View>
        <Animated.View style={[AppTheme.borderLightBottom, rule]} />
        <Animated.ScrollView
          ref={hours}
          tabIndex={0}
          nestedScrollEnabled
          showsVerticalScrollIndicator={false}
          scrollEventThrottle={30}
          onScroll={onScrollDown}
          onContentSizeChange={scrollToInitialPosition}
          style={AppTheme.flex}
          contentContainerStyle={[styles.day, { paddingBottom: spacing('lg') + bottom }]}
        >
          <View style={StyleSheet.absoluteFill}>
            {HOURS.map((hour) => (
              <View key={hour} style={[styles.hourLine, { top: TOP + hour * BLOCK_HEIGHT }]} />
            ))}
          </View>
          <Animated.View style={[styles.gutter, styles.times, pinned]}>
            <SummaryTimes />
          </Animated.View>
          {people.map((employee) => (
            <SummaryBlockColumn
              key={employee.id}
              {...{ employee, jobs, width }}
              blocks={summary[employee.id] ?? emptyArray}
              onPress={onScheduleSelect}
            />
          ))}
        </Animated.ScrollView>
      </View>
    </Animated.ScrollView>
  );
}

const SummaryTimes = () =>
  HOURS.map((hour) => (
    <View key={hour} style={styles.time}>
      <Text style={styles.timeText}>{formatHour(hour)}</Text>
    </View>
  ));

function useScrollOffsets() {
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  return {
    onScrollSideways: useAnimatedScrollHandler((event) => x.set(distanceFromStart(event) * (isRTL ? -1 : 1))),
    onScrollDown: useAnimatedScrollHandler(({ contentOffset }) => y.set(contentOffset.y)),
    pinned: useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }] })),
    rule: useAnimatedStyle(() => ({ opacity: Math.min(Math.max(y.get() / 20, 0), 1) })),
  };
}

const TOP = spacing('lg');

const styles = StyleSheet.create({
  heads: { flexDirection: 'row', minHeight: 68, paddingVertical: spacing('sm') },
  head: { gap: spacing('xs'), paddingStart: 6, marginEnd: COLUMN_GAP },
  tightHead: { gap: spacing('xs'), paddingEnd: spacing('xxs') },
  gutter: { width: HOURS_COLUMN_WIDTH, zIndex: 1, backgroundColor: colors.white },
  day: { flexDirection: 'row', paddingTop: TOP },
  hourLine: { ...AppTheme.borderLightTop, position: 'absolute', start: 0, end: 0 },
  // Each label sits on its line.
  times: { marginTop: -BLOCK_HEIGHT / 2 },
  time: { ...AppTheme.alignCenter, height: BLOCK_HEIGHT },
  timeText: { ...AppTheme.textExtraSmall, color: colors.textLight, writingDirection: 'ltr' },
});
