import { memo } from 'react';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { parseTime } from '@/domain/dates/dates';
import { getHours, getMinutes } from '@/domain/utils/format';
import { t } from '@/i18n';
import { Text, type TextProps } from './Text';
import { useElapsed } from '../hooks/clock';
import { AppTheme, colors, fontWeightStyle, INNER_LINE_HEIGHT } from '../theme';

export interface TimerTextProps extends Omit<TextProps, 'children'> {
  /** Milliseconds counted before the start. */
  duration?: number | null;
  /** When the running part began; without it the time stands still. */
  timerStartDate?: string | null;
  timerBreakMs?: number | null;
  unitStyle?: StyleProp<TextStyle>;
}

/** Hours and minutes of a duration. A running one is in the accent colour and renders once a minute. */
export const TimerText = memo(function TimerText(props: TimerTextProps) {
  const { duration, timerStartDate, timerBreakMs, style, unitStyle, ...text } = props;
  const start = parseTime(timerStartDate)?.ms;
  const running = start !== undefined;
  const elapsed = useElapsed(running ? start + (timerBreakMs || 0) - (duration || 0) : undefined);
  const amount = running ? elapsed : duration || 0;
  const hours = getHours(amount);
  const unit = [styles.unit, unitStyle, running && styles.running];
  return (
    <Text {...text} style={[AppTheme.subtitle, style, running && styles.running]}>
      {hours > 0 && hours.toLocaleString()}
      {hours > 0 && <Text style={unit}>{`${t('common:hour_single_letter')} `}</Text>}
      {getMinutes(amount).toLocaleString()}
      <Text style={unit}>{t('common:minute_single_letter')}</Text>
    </Text>
  );
});

const styles = StyleSheet.create({
  unit: { ...AppTheme.textMeta, ...fontWeightStyle('medium'), lineHeight: INNER_LINE_HEIGHT, letterSpacing: 0 },
  running: { color: colors.highlight },
});
