import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, type SvgId } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, fontWeightStyle, spacing } from '@/components/theme';
import type { DateInput } from '@/domain/dates/dates';
import { is24Hour, localizedMoment } from '@/domain/dates/localizedDates';
import { localizedTimePlaceholder } from '@/domain/utils/format';
import { ValueSurface } from './ValueSurface';

interface ScheduleTimeProps {
  date?: DateInput | null;
  icon?: SvgId;
  iconSize?: number;
  subtitle?: string;
  size?: 'small';
  onPress?: () => void;
  editable?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
  /** Of the column that holds the time and its subtitle. */
  timeContainerStyle?: StyleProp<ViewStyle>;
}

/** A time of day over its caption. */
export function ScheduleTime(props: ScheduleTimeProps) {
  const { date, icon, iconSize = 24, subtitle, size, onPress, editable = true } = props;
  const time = date ? localizedMoment(date) : undefined;
  return (
    <ValueSurface onPress={editable ? onPress : undefined} style={[styles.block, props.containerStyle]}>
      {icon && <Icon svgId={icon} size={iconSize} tint={colors.highlight} />}
      <View style={props.timeContainerStyle}>
        <View style={[styles.line, size === 'small' && styles.tight]}>
          <Text style={[AppTheme.subtitleExtraLarge, !time && styles.empty]}>
            {time ? time.format(is24Hour() ? 'H:mm' : 'h:mm') : localizedTimePlaceholder}
          </Text>
          {time && !is24Hour() && <Text style={styles.period}>{time.format('a')}</Text>}
        </View>
        {!!subtitle && <Text style={[AppTheme.titleExtraSmall, styles.empty]}>{subtitle}</Text>}
      </View>
    </ValueSurface>
  );
}

const styles = StyleSheet.create({
  block: { ...AppTheme.row, gap: spacing('sm') },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: spacing('xs') },
  tight: { gap: 3 },
  period: { ...AppTheme.textMeta, ...fontWeightStyle('medium') },
  empty: { color: colors.empty },
});
