import { memo } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { Icon, type SvgId, SvgIds } from '@/components/icons/Icon';
import { TimerText, type TimerTextProps } from '@/components/text/TimerText';
import { AppTheme, colors, FONT_WIDTH_SCALE, fontScale, fontWeightStyle, spacing } from '@/components/theme';

interface TimeProps extends Pick<TimerTextProps, 'duration' | 'timerStartDate' | 'timerBreakMs'> {
  largeText?: boolean;
  /** In place of the clock, and also while the time stands still. */
  icon?: SvgId;
  iconColor?: ColorValue;
  /** Of the clock. */
  iconSize?: number;
  textStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

/** A duration, with a clock before it while it runs. */
export const Time = memo(function Time(props: TimeProps) {
  const { largeText, icon, iconColor, iconSize = largeText ? 25 : 20, textStyle, style, ...time } = props;
  const isRunning = Boolean(time.timerStartDate);
  return (
    <View style={[AppTheme.row, largeText ? styles.largeGap : styles.gap, style]}>
      {(icon || isRunning) && (
        <Icon
          svgId={icon ?? SvgIds.stopclock}
          size={(icon ? 19 * FONT_WIDTH_SCALE : iconSize) * fontScale}
          tint={isRunning ? colors.highlight : iconColor}
        />
      )}
      <TimerText
        {...time}
        style={textStyle ?? (largeText ? styles.large : AppTheme.subtitleLarge)}
        unitStyle={!largeText && styles.smallUnit}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  gap: { gap: spacing('xs') },
  largeGap: { gap: spacing('sm') },
  large: { ...AppTheme.titleJumbo, ...fontWeightStyle('semibold') },
  smallUnit: { fontSize: AppTheme.textSmall.fontSize },
});
