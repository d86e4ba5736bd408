import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, fontWeightStyle, INNER_LINE_HEIGHT } from '@/components/theme';
import { is24Hour, localizedMoment } from '@/domain/dates/localizedDates';

/** A time of day, with its half of the day in small letters where clocks have twelve hours. */
export function TimeDetail({ time, style }: { time: string; style?: StyleProp<TextStyle> }) {
  const moment = localizedMoment(time);
  const look = [AppTheme.subtitleLarge, style];
  if (!moment.isValid()) return <Text style={look}>--</Text>;
  if (is24Hour()) return <Text style={look}>{moment.format('H:mm')}</Text>;
  return (
    <Text style={look}>
      {moment.format('h:mm')}
      <Text style={styles.marker}>{` ${moment.format('a')}`}</Text>
    </Text>
  );
}

const styles = StyleSheet.create({
  marker: { ...AppTheme.textSmallMeta, ...fontWeightStyle('medium'), lineHeight: INNER_LINE_HEIGHT },
});
