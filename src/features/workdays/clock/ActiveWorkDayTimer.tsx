import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, type SvgId, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { calcLunchTimeMs } from '@/domain/workDays/durations';
import { t } from '@/i18n';
import type { Editor } from '../editor/useEditor';
import { recordsTimes } from '../editor/workDayErrors';

/** The time since the clock-in less breaks, or that of the running break. */
export function ActiveWorkDayTimer({ editor: { state, dispatch, company } }: { editor: Editor }) {
  const { startDate, lunchStartDate, lunchTime } = state.workDay;
  const recordsBreaks = recordsTimes(company);
  const breakMs = calcLunchTimeMs(lunchTime);
  const isOnBreak = recordsBreaks && Boolean(lunchStartDate);
  const breakTime = (
    <Figure icon={SvgIds.coffee} tint={colors.text} caption={t('work_day:break')}>
      <TimerText duration={breakMs} style={AppTheme.subtitleExtraLarge} />
    </Figure>
  );
  return (
    <View style={AppTheme.row}>
      {recordsBreaks && breakMs !== undefined && !lunchStartDate && (
        <>
          <View style={AppTheme.flex}>
            {company.showBreakTimes ? (
              breakTime
            ) : (
              <QuietSurface onPress={() => dispatch({ type: 'show', sheet: 'break' })}>{breakTime}</QuietSurface>
            )}
          </View>
          <View style={styles.rule} />
        </>
      )}
      <View role="timer" style={AppTheme.flex}>
        <Figure
          icon={isOnBreak ? SvgIds.coffee : SvgIds.stopclock}
          tint={colors.highlight}
          caption={t(isOnBreak ? 'work_day:on_lunch' : 'work_day:clocked_in')}
        >
          <TimerText
            timerStartDate={lunchStartDate || startDate}
            timerBreakMs={lunchStartDate ? 0 : breakMs}
            style={AppTheme.titleJumbo}
          />
        </Figure>
      </View>
    </View>
  );
}

interface FigureProps {
  icon: SvgId;
  tint: string;
  caption: string;
  children: ReactNode;
}

const Figure = ({ icon, tint, caption, children }: FigureProps) => (
  <View style={AppTheme.alignCenter}>
    <View style={styles.figure}>
      <Icon svgId={icon} size={iconSize('md')} tint={tint} />
      {children}
    </View>
    <Text style={AppTheme.textSmallMeta}>{caption}</Text>
  </View>
);

const styles = StyleSheet.create({
  figure: { ...AppTheme.row, gap: spacing('sm'), minHeight: 38 },
  rule: { width: 1, height: spacing('xxl'), backgroundColor: colors.borderLight },
});
