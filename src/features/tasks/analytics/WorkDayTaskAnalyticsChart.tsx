/*
 * Turns totals per date group into lines of hours or money, and puts a card with date, title and
 * value beside a pressed dot. The chart waits for the measured width of its container, while its
 * height follows from the window. A press stores the dot with its finished texts in state; hiding
 * only starts a fade-out, and the state is cleared when that has ended. The date groups are worked
 * out here again from the range, so the totals handed in must have been counted over the same
 * dates.
 */
import { memo, useRef, useState } from 'react';
import { Platform, Pressable, StyleSheet, View } from 'react-native';
import { useLayoutSize, useOnChange } from '@/components/hooks/hooks';
import { FadeView, type FadeViewHandle } from '@/components/motion/FadeView';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, colors, getHeaderHeight, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { dayjs } from '@/domain/dates/dates';
import { localizeCurrency } from '@/domain/pay/money';
import { formatTextPayPeriod } from '@/domain/utils/format';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getWorkDayTasksCache } from '@/store/selectors';
import { leftToRight } from '../lists/leftToRight';
import { getChartValues, makeDateGroups, type TaskTotals } from './chartValues';
import type { DataFilter } from './filters';
import { type Dot, LineChart } from './LineChart';

interface WorkDayTaskAnalyticsChartProps {
  /** One for each date group of the range; none while they are counted. */
  taskTotals: readonly TaskTotals[];
  startDate: string;
  endDate: string;
  dataFilter: DataFilter;
}

/** One line for each task over the range. A pressed dot tells its value on a card. */
export const WorkDayTaskAnalyticsChart = memo(function WorkDayTaskAnalyticsChart(
  props: WorkDayTaskAnalyticsChartProps,
) {
  const { taskTotals, startDate, endDate, dataFilter } = props;
  const company = useAppSelector(getCompany);
  const tasks = useAppSelector(getWorkDayTasksCache);
  // The width is 0 until the first layout, and LineChart is not rendered before it is known. The
  // container already has its height by then, so nothing below it jumps.
  const { handleLayout, layout } = useLayoutSize();
  const width = layout?.width ?? 0;
  // Between 210 and 510, whatever the window: the inner value is held between 200 and 600 before
  // it is scaled.
  const height = findHeight(useDimensions().height);

  // `||` rather than `??`, so an empty color falls back to the highlight as well as a task that is
  // not in the cache.
  const lines = getChartValues(taskTotals, dataFilter).map(([key, values]) => ({
    key,
    color: tasks.get(key)?.color || colors.highlight,
    values,
  }));
  // The split is the one used by countDateGroups, so the index of a dot finds the days its value
  // was counted over.
  const groups = makeDateGroups({ start: startDate, end: endDate });
  // The card takes one decimal and the axis two, because axis steps can be as fine as 0.15 hours:
  // a highest value of 0.6 gives 0.15, 0.30, 0.45 and 0.60. Money ignores `decimals`.
  const formatValue = (value: number, decimals: 1 | 2) =>
    dataFilter === 'duration' ? `${hours[decimals].format(value)}h` : localizeCurrency(value, company.currencyCode);
  const describe = ({ line, index, value }: Dot): CardTexts => {
    const group = groups[index] ?? { start: startDate, end: endDate };
    const date = group.start === group.end ? formatDay(group.start) : formatTextPayPeriod(group);
    // The key order matters: the spoken description of a dot joins these texts as date, title,
    // value.
    return { date, title: tasks.get(line.key)?.title ?? '', value: formatValue(value, 1) };
  };

  // The card keeps its texts while it fades out over a changed chart.
  const [card, setCard] = useState<{ count: number; dot: Dot; texts: CardTexts }>();
  // Belongs to the card on show. Each press raises `count`, which is the card's key, so even a
  // second press on the same dot mounts a new FadeView. An old card that ends its fade late leaves
  // the new one alone, as onFadeOut clears the state only if it still holds its own card.
  const fading = useRef<FadeViewHandle>(null);
  const hideCard = () => fading.current?.fadeOut();
  // Joined into one string, since an array would be a new object at each render. New values under
  // the same lines and range do not hide the card.
  useOnChange([dataFilter, startDate, endDate, width, height, ...lines.map(({ key }) => key)].join(), hideCard);

  return (
    <View {...leftToRight.props} onLayout={handleLayout} style={[leftToRight.style, { height }]}>
      {Platform.OS !== 'web' && <Pressable accessible={false} onPress={hideCard} style={StyleSheet.absoluteFill} />}
      {width > 0 && (
        <LineChart
          lines={lines}
          width={width}
          height={height}
          labels={(groups.length > 1 ? [startDate, endDate] : [endDate]).map(formatDay)}
          formatLevel={(level) => formatValue(level, 2)}
          describeDot={(dot) => Object.values(describe(dot)).join(', ')}
          onDotPress={(dot) => setCard({ count: (card?.count ?? 0) + 1, dot, texts: describe(dot) })}
        />
      )}
      {card && (
        <FadeView
          key={card.count}
          ref={fading}
          fadeInDuration={200}
          onFadeOut={() => setCard((current) => (current === card ? undefined : current))}
          style={[AppTheme.shadow, AppTheme.borderLight, styles.card, placeCard(card.dot, width, height)]}
        >
          <Text style={AppTheme.textSmallMeta}>{card.texts.date}</Text>
          <View style={[AppTheme.row, styles.task]}>
            <View style={[styles.dot, { backgroundColor: card.dot.line.color }]} />
            <Text numberOfLines={1} style={styles.title}>
              {card.texts.title}
            </Text>
          </View>
          <Text style={AppTheme.subtitleLarge}>{card.texts.value}</Text>
        </FadeView>
      )}
    </View>
  );
});

/**
 * Equal minimum and maximum keep the width of the fraction fixed: 3.2 is written with "20" after
 * the separator when two digits are asked for. Must stand above `hours`, which calls it while the
 * module loads.
 */
const withDecimals = (digits: number) =>
  new Intl.NumberFormat(undefined, { minimumFractionDigits: digits, maximumFractionDigits: digits });
/** By the number of decimals. In German "3.200" is thousands. */
const hours = { 1: withDecimals(1), 2: withDecimals(2) };

type CardTexts = Record<'date' | 'title' | 'value', string>;

/**
 * Without the year: 2024-03-05 becomes "Mar 05".
 */
export const formatDay = (day: string): string => dayjs(day).format('MMM DD');

/** Leaves the filters and the first totals in sight, and stays readable on a phone that is turned. */
const findHeight = (windowHeight: number): number =>
  0.75 * Math.max(Math.min(600, windowHeight - getHeaderHeight() - 300), 200) + 60;

/**
 * Both the limit of the title in the card and the room a card needs to open to the right of its
 * dot.
 */
const TITLE_WIDTH = 150;
const DOT_SIZE = 14;

/** Above the dot and after it, wherever there is room. */
function placeCard({ x, y }: Dot, width: number, height: number) {
  // In a chart 400 wide, a dot at x = 100 has 300 to its right, so the card starts there. At x =
  // 300 only 100 are left, so the card ends at the dot instead and may be 300 wide.
  const across = width - x > TITLE_WIDTH ? { left: x, maxWidth: width - x } : { right: width - x, maxWidth: x };
  // Anchored by its bottom edge, the card grows upward and needs no measured height. A dot less
  // than 60 from the top has the card below it.
  return { ...across, ...(y < 60 ? { top: y + spacing('sm') } : { bottom: height - y + spacing('sm') }) };
}

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    pointerEvents: 'none',
    gap: spacing('xxs'),
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm'),
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
  task: { gap: spacing('sm') },
  dot: { width: DOT_SIZE, height: DOT_SIZE, borderRadius: DOT_SIZE / 2 },
  title: { flexShrink: 1, maxWidth: TITLE_WIDTH },
});
