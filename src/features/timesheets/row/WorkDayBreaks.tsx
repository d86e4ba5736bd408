import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { WorkDayBreak } from '@/domain/records/workDay';
import { t } from '@/i18n';
import { rowStyles } from './rowStyles';
import { Time } from './Time';
import { TimeDetail } from './TimeDetail';

interface WorkDayBreaksProps {
  breaks: readonly WorkDayBreak[];
  /** A break of the work day runs now. */
  breakActive?: boolean;
  employeeColor?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** The table of a work day's breaks. */
export function WorkDayBreaks({ breaks, breakActive, employeeColor, style }: WorkDayBreaksProps) {
  return (
    <View style={[rowStyles.box, styles.table, style]}>
      <View style={[AppTheme.row, styles.line]}>
        <View style={[rowStyles.boxTitle, styles.first]}>
          <Icon svgId={SvgIds.coffee} size={17} tint={employeeColor} />
          <Text style={AppTheme.subtitleSmall}>{t('common:breaks')}</Text>
        </View>
        <View style={rowStyles.middleColumn}>
          <Text style={AppTheme.textExtraSmallMeta}>{t('common:start')}</Text>
        </View>
        <View style={rowStyles.endColumn}>
          <Text style={AppTheme.textExtraSmallMeta}>{t('work_day:end')}</Text>
        </View>
      </View>
      {breaks.filter(Boolean).map(({ startTime, endTime, duration }, index, { length }) => {
        const isLast = index === length - 1;
        return (
          <View key={index} style={[AppTheme.row, styles.line]}>
            <View style={[AppTheme.row, styles.first]}>
              <Text style={[AppTheme.textSmallMeta, styles.number]}>{`#${(index + 1).toLocaleString()}`}</Text>
              <Time
                duration={typeof duration === 'number' ? duration : undefined}
                timerStartDate={isLast && !endTime && breakActive ? startTime : undefined}
                iconSize={17}
                textStyle={AppTheme.subtitle}
              />
            </View>
            <View style={rowStyles.middleColumn}>
              {!!startTime && <TimeDetail time={startTime} style={AppTheme.subtitle} />}
            </View>
            <View style={rowStyles.endColumn}>
              {startTime && endTime ? (
                <TimeDetail time={endTime} style={AppTheme.subtitle} />
              ) : (
                <Text style={AppTheme.textMeta}>--</Text>
              )}
            </View>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  table: { paddingVertical: spacing('xxs') },
  first: { flex: 1.2 },
  line: { minHeight: 22 },
  number: { marginEnd: spacing('sm') },
});
