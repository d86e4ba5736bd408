import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withSpring } from 'react-native-reanimated';
import { useLayoutSize } from '@/components/hooks/hooks';
import { useFadeInAnimation, useTimingTransition } from '@/components/motion/animations';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, fontWeightStyle, spacing } from '@/components/theme';
import { type DateInput, toDay } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { chosenState } from '../access/chosenState';
import { daysOfWeek } from '../ranges';

interface DayPickerProps {
  /** 0 (Sunday) to 6 (Saturday). */
  selectedDays: readonly number[];
  onDaySelected?: (weekday: number) => void;
  /** A day of the week whose dates show; today unless given. */
  startOfWeek?: DateInput | null;
  /** The bubbles hold the days' names. */
  hideDates?: boolean;
  editable?: boolean;
  style?: StyleProp<ViewStyle>;
}

const MAX_BUBBLE = 38;
const GAP = 2 * spacing('xs');

/** The seven days of a week, to choose some of them. */
export function DayPicker(props: DayPickerProps) {
  const { selectedDays, onDaySelected, startOfWeek, hideDates = false, editable = true, style } = props;
  const { layout, handleLayout } = useLayoutSize();
  const size = layout?.width ? Math.min(MAX_BUBBLE, (layout.width - 6 * GAP) / 7) : MAX_BUBBLE;
  return (
    <View role="group" onLayout={handleLayout} style={[styles.row, style]}>
      {daysOfWeek(toDay(startOfWeek) || toDay()).map((day, weekday) => {
        const date = localizedMoment(day);
        const selected = selectedDays.includes(weekday);
        return (
          <View key={weekday} style={styles.day}>
            <QuietSurface
              {...chosenState(selected)}
              disabled={!editable}
              hitSlop={GAP / 2}
              pressedStyle={null}
              onPress={() => onDaySelected?.(weekday)}
              style={[styles.round, { width: size, height: size }]}
            >
              {/* The name is the picture's: a button's own label would have to repeat its two layers of text. */}
              <View role="img" accessibilityLabel={date.format(hideDates ? 'dddd' : 'dddd D')} style={AppTheme.flex}>
                <Bubble text={date.format(hideDates ? 'dd' : 'D')} selected={selected} />
              </View>
            </QuietSurface>
            {!hideDates && (
              <Text aria-hidden allowFontScaling={false} style={styles.name}>
                {date.format('ddd')}
              </Text>
            )}
          </View>
        );
      })}
    </View>
  );
}

function Bubble({ text, selected }: { text: string; selected: boolean }) {
  const entered = useFadeInAnimation();
  const opacity = useTimingTransition(selected);
  const scale = useDerivedValue(() => withSpring(selected ? 1.05 : 0));
  const lower = useAnimatedStyle(() => ({ transform: [{ scale: entered.get() }] }));
  const upper = useAnimatedStyle(() => ({ opacity: opacity.get(), transform: [{ scale: Math.max(scale.get(), 0) }] }));
  const disc = [StyleSheet.absoluteFill, AppTheme.alignCenter, styles.round];
  return (
    <>
      <Animated.View style={[disc, AppTheme.lightGreyContainer, lower]}>
        <Text allowFontScaling={false} style={AppTheme.textGrey}>
          {text}
        </Text>
      </Animated.View>
      <Animated.View aria-hidden style={[disc, styles.chosen, upper]}>
        <Text allowFontScaling={false} style={AppTheme.subtitleWhite}>
          {text}
        </Text>
      </Animated.View>
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', width: '100%' },
  day: { alignItems: 'center', gap: spacing('xs') },
  round: { borderRadius: MAX_BUBBLE / 2 },
  chosen: { backgroundColor: colors.highlight },
  name: { ...AppTheme.textSmall, ...fontWeightStyle('medium'), color: colors.grey },
});
