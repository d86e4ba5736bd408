import { memo } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { Easing, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useTimingTransition } from '@/components/motion/animations';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { ListFilters } from '@/domain/company/companySwitches';
import { deviceNumber } from '@/domain/utils/format';
import { t } from '@/i18n';
import type { RootState } from '@/store/rootReducer';
import { useAppSelector } from '@/store/hooks';
import {
  getFeatures,
  getRecordedDatesLoading,
  numberOfSchedules,
  numberOfWorkDays,
  recordedSingleDateWithoutRole,
} from '@/store/selectors';

interface ListFilterProps {
  selectedFilter: ListFilters;
  onFilterSelected: (filter: ListFilters) => void;
  /** The day whose records are counted. */
  formattedDate: string;
  userId?: string | null;
  jobId?: string | null;
  /** Makes it a row of its own, which folds away at 0. */
  scrollTrans?: SharedValue<number>;
  style?: StyleProp<ViewStyle>;
}

const PILL_HEIGHT = 36;
export const FILTER_HEIGHT = PILL_HEIGHT + spacing('md');

const isWeb = Platform.OS === 'web';

/** A wide browser has room for the filter inside the day's header. */
export const showInlineFilter = (webLayout: boolean): boolean => isWeb && webLayout;

export const hasBothLists = (state: RootState): boolean =>
  getFeatures(state).scheduling && getFeatures(state).timesheets;

/** Switches a planner between the schedules and the timesheets of its day. */
export const ListFilter = memo(function ListFilter(props: ListFilterProps) {
  const { selectedFilter, onFilterSelected, formattedDate, userId, jobId, scrollTrans, style } = props;
  const enabled = useAppSelector(hasBothLists);
  const schedules = useAppSelector((state) => numberOfSchedules(state, { formattedDate, userId, jobId }));
  const workDays = useAppSelector((state) => numberOfWorkDays(state, { formattedDate, userId, jobId }));
  const isCounted = useAppSelector(
    (state) => !getRecordedDatesLoading(state) || Boolean(recordedSingleDateWithoutRole(state, { formattedDate })),
  );
  const fold = useAnimatedStyle(() => {
    const shown = scrollTrans?.get() ?? 1;
    return { height: FILTER_HEIGHT * shown, opacity: shown };
  });
  if (!enabled) return null;

  const pill = (filter: ListFilters, title: string, count: number) => (
    <Filter
      title={title}
      count={isCounted ? count : undefined}
      selected={filter === selectedFilter}
      onPress={() => onFilterSelected(filter)}
    />
  );
  const pills = (
    <>
      {pill(ListFilters.schedule, t('common:schedules'), schedules)}
      {pill(ListFilters.timesheet, t('common:timesheets'), workDays)}
    </>
  );
  if (!scrollTrans) return <View style={[styles.pills, style]}>{pills}</View>;
  return (
    <Animated.View style={[styles.row, style, fold]}>
      <View style={[styles.pills, styles.inRow]}>{pills}</View>
    </Animated.View>
  );
});

interface FilterProps {
  title: string;
  /** Nothing while it is not known. */
  count?: number;
  selected: boolean;
  onPress: () => void;
}

const SWITCH = { duration: 200, easing: Easing.out(Easing.circle) };

function Filter({ title, count, selected, onPress }: FilterProps) {
  const transition = useTimingTransition(selected, SWITCH);
  const grow = useAnimatedStyle(() => ({ opacity: transition.get(), transform: [{ scale: transition.get() }] }));
  const number = count === undefined ? '' : deviceNumber.format(count);
  return (
    <PressSurface
      {...(isWeb ? { 'aria-pressed': selected } : { 'aria-selected': selected })}
      onPress={onPress}
      pressedStyle={styles.pressed}
      style={styles.filter}
    >
      <FilterInner {...{ title, number }} ink={colors.empty} badge={count ? colors.highlight : colors.empty} />
      <Animated.View aria-hidden style={[StyleSheet.absoluteFill, styles.selected, grow]}>
        <FilterInner {...{ title, number }} ink={colors.white} badge={colors.white} badgeInk={colors.highlight} />
      </Animated.View>
    </PressSurface>
  );
}

interface FilterInnerProps {
  title: string;
  number: string;
  ink: string;
  badge: string;
  badgeInk?: string;
}

const FilterInner = ({ title, number, ink, badge, badgeInk = colors.white }: FilterInnerProps) => (
  <View style={styles.inner}>
    <Text numberOfLines={1} selectable={false} style={[AppTheme.title, styles.title, { color: ink }]}>
      {title}
    </Text>
    <View style={[styles.badge, { backgroundColor: badge }]}>
      <Text allowFontScaling={false} selectable={false} style={[AppTheme.titleSmall, { color: badgeInk }]}>
        {number}
      </Text>
    </View>
  </View>
);

const NUMBER_SIZE = 24;

const styles = StyleSheet.create({
  row: { justifyContent: 'flex-end', overflow: 'hidden', backgroundColor: colors.white },
  pills: { ...AppTheme.row, gap: spacing('md') },
  inRow: { paddingHorizontal: spacing('lg'), paddingBottom: spacing('md') },
  filter: {
    flex: 1,
    height: PILL_HEIGHT,
    borderRadius: PILL_HEIGHT / 2,
    backgroundColor: colors.lightGrey,
    ...(isWeb && { maxWidth: 300 }),
  },
  pressed: { backgroundColor: colors.highlightFaded },
  selected: { borderRadius: PILL_HEIGHT / 2, backgroundColor: colors.highlight },
  inner: { ...AppTheme.row, flex: 1, justifyContent: 'center', gap: 10, paddingHorizontal: spacing('md') },
  title: { flexShrink: 1 },
  badge: {
    ...AppTheme.alignCenter,
    minWidth: NUMBER_SIZE,
    height: NUMBER_SIZE,
    paddingHorizontal: 6,
    borderRadius: NUMBER_SIZE / 2,
  },
});
