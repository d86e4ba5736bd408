import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, fontScale, iconSize, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import type { DateKeys } from '@/domain/constants';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppSelector } from '@/store/hooks';
import { workDayTotalsCacheLoading } from '@/store/selectors';
import { useFailureText, useTotals } from './useTotals';

interface CardProps {
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

interface ContainerProps extends CardProps {
  startDate: string;
  endDate: string;
  dateKey: DateKeys;
  userId?: string | null;
  jobId?: string | null;
}

interface WorkDayTotalsListHeaderProps extends CardProps {
  duration?: number;
  cost?: number;
  loading: boolean;
  failed: boolean;
  showWages: boolean;
}

/** The card above a day's list, which opens the totals. */
export function WorkDayTotalsListHeaderContainer(props: ContainerProps) {
  const { startDate, endDate, dateKey, userId, jobId, ...card } = props;
  const { totals, loading, ...state } = useTotals({ dateRange: { start: startDate, end: endDate }, userId, jobId });
  const isComputing = useAppSelector((root) => workDayTotalsCacheLoading(root, { dateKey, userId, jobId }));
  return (
    <WorkDayTotalsListHeader
      {...card}
      {...state}
      duration={totals.duration}
      cost={totals.cost}
      loading={loading || isComputing}
    />
  );
}

const WorkDayTotalsListHeader = memo(function WorkDayTotalsListHeader(props: WorkDayTotalsListHeaderProps) {
  const { duration, cost, loading, failed, showWages, onPress, style } = props;
  const failureText = useFailureText();
  const press = () => {
    onPress?.();
    void trackAmplitude(AmplitudeEvents.work_day_total_view, { placement: 'timesheet list' });
  };
  const value = (text: ReactNode) => (
    <LoadingPlaceholder loading={loading} width={40} height={22}>
      {text}
    </LoadingPlaceholder>
  );
  const look = { allowFontScaling: false, style: AppTheme.subtitleLarge };
  return (
    <PressSurface onPress={press} pressedStyle={styles.pressed} style={[styles.card, style]}>
      <View style={styles.edge} />
      <Icon svgId={SvgIds.timesheet} size={iconSize('md')} tint={colors.highlight} />
      <View style={AppTheme.flex}>
        <Text numberOfLines={1} style={AppTheme.inputHeader}>
          {t('common:work_day_totals')}
        </Text>
        <View style={styles.values}>
          {failed ? (
            <Text numberOfLines={1}>{failureText}</Text>
          ) : (
            <>
              {value(<Text {...look}>{formatHours(duration, t)}</Text>)}
              {showWages && value(<CurrencyText {...look} value={cost} />)}
            </>
          )}
        </View>
      </View>
      <Icon svgId={isRTL ? SvgIds.arrowLeft : SvgIds.arrowRight} tint={colors.empty} />
    </PressSurface>
  );
});

const styles = StyleSheet.create({
  card: { ...AppTheme.workDayTotalsListHeader, height: AppTheme.workDayTotalsListHeader.height * fontScale },
  pressed: { backgroundColor: colors.highlightFaded },
  edge: { position: 'absolute', top: 0, bottom: 0, start: 0, width: 5, backgroundColor: colors.highlight },
  values: { ...AppTheme.rowBetween, minHeight: AppTheme.subtitleLarge.lineHeight, marginTop: spacing('xxs') },
});
