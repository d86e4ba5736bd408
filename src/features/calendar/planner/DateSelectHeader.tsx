import type { ReactNode } from 'react';
import { type ColorValue, Platform, Pressable, StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useToday } from '@/components/hooks/clock';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, fontScale, getHeaderHeight, iconSize, spacing } from '@/components/theme';
import { DATE_SELECT_HEADER_HEIGHT } from '@/components/theme/calendarSizes';
import { onInk } from '@/components/theme/surface';
import { useDimensions } from '@/components/theme/useDimensions';
import type { DateKeys } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { DateRange } from '@/domain/records/dateRange';
import { useAppSelector } from '@/store/hooks';
import { PrevNextRange } from '../days/PrevNext';
import { getSelectedDay } from '../selection';

interface DateSelectHeaderProps {
  dateKey: DateKeys;
  dateRange: DateRange;
  /** A press anywhere on the row. */
  onPress: () => void;
  isOpen: boolean;
  openAnimation: SharedValue<number>;
  /** There is nothing to open. */
  hideOpenArrow: boolean;
  goToToday: () => void;
  isScreenHeader?: boolean;
  headerColor: ColorValue;
  headerRight?: () => ReactNode;
}

const isWeb = Platform.OS === 'web';
/** How wide a phone is for each character that fits between the buttons at full size. */
const WIDTH_PER_CHARACTER = 22.5 * fontScale;

/** The bar over the calendar, which names its range. */
export function DateSelectHeader(props: DateSelectHeaderProps) {
  const { dateKey, dateRange, onPress, isOpen, openAnimation, hideOpenArrow, isScreenHeader, headerRight } = props;
  const today = useToday();
  const isToday = useAppSelector((state) => getSelectedDay(state, dateKey) === today);
  const insets = useSafeAreaInsets();
  const turn = useAnimatedStyle(() => ({ transform: [{ rotate: `${-180 * openAnimation.get()}deg` }] }));
  const { width, webLayout } = useDimensions();
  const title = rangeTitle(dateRange);
  const isTight = !webLayout && title.length * WIDTH_PER_CHARACTER > width;
  const titleStyle = (isScreenHeader || isWeb) && !isTight ? AppTheme.textHeader : AppTheme.subtitleMediumWhite;
  return (
    <View {...onInk} style={{ backgroundColor: props.headerColor, paddingTop: isScreenHeader ? insets.top : 0 }}>
      <View style={[styles.row, { height: isScreenHeader ? getHeaderHeight() : DATE_SELECT_HEADER_HEIGHT }]}>
        <Pressable accessible={false} tabIndex={-1} onPress={onPress} style={[StyleSheet.absoluteFill, styles.bar]} />
        {isWeb && <PrevNextRange dateKey={dateKey} iconColor={colors.white} />}
        <QuietSurface aria-expanded={isOpen} disabled={hideOpenArrow} onPress={onPress} style={styles.title}>
          <Text numberOfLines={2} aria-live="polite" style={[titleStyle, styles.range]}>
            {title}
          </Text>
          {!hideOpenArrow && (
            <Animated.View style={[styles.badge, turn]}>
              <Icon svgId={SvgIds.triangle} size={9} tint={colors.white} />
            </Animated.View>
          )}
        </QuietSurface>
        {!isToday && (
          <Icon
            withHitSlop={AppTheme.hitSlop}
            svgId={SvgIds.today}
            size={iconSize('md')}
            tint={colors.white}
            onPress={props.goToToday}
            containerStyle={styles.today}
          />
        )}
        {headerRight && <View style={styles.end}>{headerRight()}</View>}
      </View>
    </View>
  );
}

const DAY = 'MMM\u00a0D';
// Without the right-to-left mark the no-break space would join two Arabic numbers into one, which reads from the left.
const DAY_AND_YEAR = `${DAY}\u00a0\u200fYYYY`;

/** A line can only break after the dash. */
function rangeTitle({ start, end }: DateRange): string {
  const endsThisYear = end.slice(0, 4) === toDay().slice(0, 4);
  return `${localizedMoment(start).format(DAY)}\u00a0- ${localizedMoment(end).format(endsThisYear ? DAY : DAY_AND_YEAR)}`;
}

const styles = StyleSheet.create({
  row: { ...AppTheme.row, gap: spacing('sm'), paddingHorizontal: spacing('lg') },
  bar: { cursor: 'auto' },
  title: { ...AppTheme.row, flexShrink: 1, gap: spacing('sm'), minHeight: 36 },
  range: { flexShrink: 1 },
  badge: { ...AppTheme.alignCenter, width: 20, height: 20, borderRadius: 10, backgroundColor: colors.darkGreyUnderlay },
  // Its drawing alone counts for the gaps, which leaves a phone's title room for one line in Arabic too.
  today: { padding: spacing('xs'), marginHorizontal: -spacing('xs') },
  end: { marginStart: 'auto' },
});
