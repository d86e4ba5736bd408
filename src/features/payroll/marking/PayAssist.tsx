import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useAlert } from '@/components/dialogs/alert';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, iconSize, spacing } from '@/components/theme';
import { onInk } from '@/components/theme/surface';
import { useDimensions } from '@/components/theme/useDimensions';
import { getWage } from '@/domain/company/people';
import type { DateRange } from '@/domain/records/dateRange';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import {
  type Arrival,
  getCompany,
  getPayArrival,
  getUser,
  selectTimeOffRequestsByUserByDate,
  workDayEmployeeTotals,
  workDaysEmployeeDateRange,
} from '@/store/selectors';
import { isAllPaid } from './isAllPaid';
import { PayButton } from './PayButton';
import { usePayMark } from './usePayMark';

export const PAY_ASSIST_HEIGHT = 52;

interface BarProps {
  /** From 0, folded away, to 1. Without it the figures stand in a line of their surroundings. */
  scrollTrans?: SharedValue<number>;
  onEditUser: () => void;
  openWorkDayTotals: () => void;
}

/** The bar of one member's planner: the time of its range, what is unpaid of it, and the mark. */
export function PayAssistContainer({ userId, dateRange, ...bar }: BarProps & { userId: string; dateRange: DateRange }) {
  const alert = useAlert();
  const navigation = useAppNavigation();
  const wage = useAppSelector((state) => getWage(getCompany(state), getUser(state, { userId })));
  const arrival = useAppSelector((state) => getPayArrival(state, userId, dateRange));
  const workDays = useAppSelector((state) => workDaysEmployeeDateRange(state, { userId, dateRange }));
  const leave = useAppSelector((state) => selectTimeOffRequestsByUserByDate(state, { userId }));
  const totals = useAppSelector((state) => workDayEmployeeTotals(state, { userId, dateRange }));
  const isPaid = isAllPaid(totals);
  const { busy, mark } = usePayMark();

  const showRunning = (running: WorkDay[]) => navigation.navigate('work-days', { workDays: running });
  const cost = wage > 0 ? totals.cost : undefined;
  const latest = useUpdatedRef({ userId, dateRange, workDays, leave, cost, showRunning });
  const toggle = () =>
    wage > 0 || isPaid
      ? void mark(() => latest.current, !isPaid)
      : alert(t('employee:no_wage_entered_error_title'), t('employee:no_wage_entered_error_message'));
  return <PayAssist {...bar} {...{ wage, totals, isPaid, arrival }} loading={busy} onPayButtonPress={toggle} />;
}

interface PayAssistProps extends BarProps {
  wage: number;
  loading: boolean;
  totals: TotalsData;
  isPaid: boolean;
  /** A sum shows, and can be paid, once all has arrived that it is made of. */
  arrival: Arrival;
  onPayButtonPress: () => void;
}

function PayAssist({ wage, loading, totals, isPaid, arrival, scrollTrans, ...on }: PayAssistProps) {
  const fold = useAnimatedStyle(() => {
    const shown = Math.min(Math.max(scrollTrans?.get() ?? 1, 0), 1);
    return { height: PAY_ASSIST_HEIGHT * shown, opacity: shown };
  });
  const look = { numberOfLines: 1, allowFontScaling: false, style: AppTheme.subtitleMediumWhite };
  const isKnown = arrival === 'arrived';
  const placeholder = { loading: !isKnown, width: 64, height: 20, backgroundColor: colors.darkGreyUnderlay };
  const figures = (
    <>
      <QuietSurface onPress={on.openWorkDayTotals} style={styles.figure}>
        <Figure label={t('common:total_time')}>
          <LoadingPlaceholder {...placeholder}>
            <Text {...look}>{formatHours(totals.duration, t)}</Text>
          </LoadingPlaceholder>
        </Figure>
        <Icon svgId={SvgIds.verticalDots} size={iconSize('xs')} tint={colors.inactiveIcon} />
      </QuietSurface>
      <QuietSurface onPress={on.onEditUser} style={styles.figure}>
        {arrival === 'failed' ? (
          <Text style={AppTheme.textWhite}>{t('common:failed_to_load')}</Text>
        ) : wage > 0 ? (
          <Figure label={t('common:unpaid')}>
            <LoadingPlaceholder {...placeholder}>
              <CurrencyText {...look} value={totals.unpaidCost} />
            </LoadingPlaceholder>
          </Figure>
        ) : (
          <Text {...look}>{t('common:set_wage')}</Text>
        )}
      </QuietSurface>
      {isKnown ? (
        <PayButton onInk isPaid={isPaid} loading={loading} onPress={on.onPayButtonPress} buttonStyle={styles.button} />
      ) : (
        <View style={styles.button} />
      )}
    </>
  );
  if (!scrollTrans) return <View style={[AppTheme.row, styles.inline]}>{figures}</View>;
  return (
    <Animated.View {...onInk} style={[styles.band, fold]}>
      <View style={[AppTheme.rowBetween, styles.line]}>{figures}</View>
    </Animated.View>
  );
}

function Figure({ label, children }: { label: string; children: ReactNode }) {
  const { webLayout } = useDimensions();
  const caption = { numberOfLines: 1, allowFontScaling: false };
  return webLayout ? (
    <View style={[AppTheme.row, styles.inlineFigure]}>
      <Text {...caption} style={[AppTheme.text, styles.caption]}>{`${label}:`}</Text>
      {children}
    </View>
  ) : (
    <View style={styles.stackedFigure}>
      {children}
      <Text {...caption} style={[AppTheme.textExtraSmall, styles.caption]}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  band: { overflow: 'hidden', backgroundColor: colors.darkGrey },
  line: { height: PAY_ASSIST_HEIGHT, gap: spacing('md'), paddingHorizontal: HORIZONTAL_PADDING },
  inline: { gap: spacing('xl') },
  figure: { ...AppTheme.row, flexShrink: 1, gap: spacing('sm'), minHeight: 44 },
  inlineFigure: { gap: spacing('sm') },
  stackedFigure: { flexShrink: 1 },
  caption: { color: colors.inactiveIcon },
  button: { minWidth: 96 },
});
