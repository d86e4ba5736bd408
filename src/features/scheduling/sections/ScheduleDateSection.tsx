import { type ComponentProps, memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { addDays, type DateInput, toDay, weekdayOf } from '@/domain/dates/dates';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { ValueSurface } from './ValueSurface';

interface ScheduleDateProps {
  date: DateInput;
  showWeekDay?: boolean;
  /** The first and the last of `weekDays` in the week of the date. */
  showWeek?: boolean;
  weekDays?: readonly number[];
}

interface ScheduleDateSectionProps extends ScheduleDateProps {
  subtitle?: string;
  onPress?: () => void;
  editable?: boolean;
  disabled?: boolean;
  containerStyle?: ComponentProps<typeof Animated.View>['style'];
  /** The subtitle's. */
  textStyle?: ComponentProps<typeof Animated.View>['style'];
}

/** A large date over its caption, which opens a picker. */
export const ScheduleDateSection = memo(function ScheduleDateSection(props: ScheduleDateSectionProps) {
  const { subtitle, onPress, editable = true, disabled, containerStyle, textStyle, ...date } = props;
  return (
    <Animated.View pointerEvents={disabled ? 'none' : 'auto'} style={containerStyle}>
      <ValueSurface onPress={editable ? onPress : undefined}>
        <ScheduleDate {...date} />
        {!!subtitle && (
          <Animated.View style={textStyle}>
            <Text style={styles.subtitle}>{subtitle}</Text>
          </Animated.View>
        )}
      </ValueSurface>
    </Animated.View>
  );
});

export function ScheduleDate({ date, showWeekDay, showWeek, weekDays }: ScheduleDateProps) {
  const [first, last] = [weekDays?.at(0), weekDays?.at(-1)];
  if (!showWeek || first === undefined || last === undefined) {
    return <DayTitle date={date} format={showWeekDay ? 'MMM, dddd' : 'MMM'} />;
  }
  const day = toDay(date);
  const inWeek = (weekDay: number) => localizedMoment(addDays(day, weekDay - weekdayOf(day)));
  return (
    <View style={styles.line}>
      <Text style={AppTheme.titleJumbo}>{inWeek(first).format('DD')}</Text>
      <Text style={AppTheme.textLarge}>-</Text>
      <Text style={AppTheme.titleJumbo}>{inWeek(last).format('DD')}</Text>
      <Text style={AppTheme.textExtraLarge}>{inWeek(last).format('MMM')}</Text>
    </View>
  );
}

/** The number of a day, and beside it what the format tells of it. */
export function DayTitle({ date, format }: { date: DateInput; format: string }) {
  const day = localizedMoment(date);
  return (
    <View style={styles.line}>
      <Text style={AppTheme.titleJumbo}>{day.format('D')}</Text>
      <Text numberOfLines={1} style={styles.words}>
        {day.format(format)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'baseline', gap: spacing('sm') },
  words: { ...AppTheme.textExtraLarge, flexShrink: 1 },
  subtitle: { ...AppTheme.titleExtraSmall, color: colors.empty },
});
