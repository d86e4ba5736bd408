import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { ActiveTask } from '@/domain/records/task';

interface TaskTimeProps extends Partial<Pick<ActiveTask, 'timerStart' | 'duration'>> {
  large?: boolean;
}

/** The time of the active task, with a clock while it runs. */
export const TaskTime = ({ timerStart, duration, large = false }: TaskTimeProps) => (
  <View style={[AppTheme.row, styles.time]}>
    {!!timerStart && <Icon svgId={SvgIds.stopclock} size={iconSize(large ? 'md' : 'sm')} tint={colors.highlight} />}
    <TimerText
      timerStartDate={timerStart}
      duration={duration}
      style={large ? AppTheme.subtitleExtraLarge : AppTheme.subtitleLarge}
      unitStyle={!large && smallUnit}
    />
  </View>
);

/** For digits of 18 and less. */
export const smallUnit = { fontSize: AppTheme.textSmall.fontSize };

const styles = StyleSheet.create({ time: { gap: spacing('xs') } });
