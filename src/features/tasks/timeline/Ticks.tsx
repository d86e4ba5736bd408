import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { type OffsetTime, wallClock } from '@/domain/dates/dates';
import { formatTime, is24Hour } from '@/domain/dates/localizedDates';
import { LINE_WIDTH } from './trackParts';

interface TicksProps {
  /** Of the shift, in minutes. */
  length: number;
  /** What the clock shows so many minutes after its start. */
  timeAt: (place: number) => OffsetTime;
  minuteWidth: number;
  /** Short marks with their hours, for under the track; else lines across it. */
  labelled?: boolean;
}

/** A mark closer to an end would run into the frame's corner. */
const MIN_INSET = 20;
const LABEL_WIDTH = 30;

/** The whole hours of the shift. */
export const Ticks = memo(function Ticks({ timeAt, length, minuteWidth, labelled = false }: TicksProps) {
  const first = (60 - wallClock(timeAt(0)).minute()) % 60;
  const count = minuteWidth > 0 ? Math.floor((length - first) / 60) + 1 : 0;
  const places = Array.from({ length: count }, (_, hour) => first + hour * 60);
  return (
    <View aria-hidden pointerEvents="none" style={labelled ? styles.row : StyleSheet.absoluteFill}>
      {places.map((place, index) => (
        <View key={place} style={[styles.hour, { left: place * minuteWidth - LABEL_WIDTH / 2 }]}>
          <View
            style={[
              styles.mark,
              labelled ? styles.short : AppTheme.flex,
              Math.min(place, length - place) * minuteWidth < MIN_INSET && styles.hidden,
            ]}
          />
          {labelled && <Text style={AppTheme.textSmallMeta}>{nameHour(timeAt(place), index === 0)}</Text>}
        </View>
      ))}
    </View>
  );
});

/** A long shift has no room for "am" and "pm" at each hour. */
function nameHour(time: OffsetTime, isFirst: boolean): string {
  if (is24Hour()) return formatTime(time, 'H');
  return formatTime(time, isFirst ? 'ha' : 'h');
}

const styles = StyleSheet.create({
  row: { height: 30, marginHorizontal: LINE_WIDTH },
  hour: { position: 'absolute', top: 0, bottom: 0, width: LABEL_WIDTH, alignItems: 'center' },
  mark: { width: LINE_WIDTH, backgroundColor: colors.lightGreyUnderlay },
  short: { height: 10, marginBottom: spacing('xxs') },
  hidden: { opacity: 0 },
});
