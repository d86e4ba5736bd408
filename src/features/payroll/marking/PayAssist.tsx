import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useAlert } from '@/components/dialogs/alert';
import { LoadingPlaceholder } from '@/components/feedback/LoadingPlaceholder';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, HORIZONTAL_PADDING, spacing } from '@/components/theme';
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
  workDayEmployeeTotals,
  workDaysEmployeeDateRange,
} from '@/store/selectors';
import { isAllPaid } from './isAllPaid';
import { PayButton, payColor } from './PayButton';
import { usePayMark } from './usePayMark';

export const PAY_ASSIST_HEIGHT = Platform.OS === 'web' ? 70 : 60;

interface BarProps {
  /** From 0, folded away, to 1. */
  scrollTrans: SharedValue<number>;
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
  const totals = useAppSelector((state) => workDayEmployeeTotals(state, { userId, dateRange }));
  const isPaid = isAllPaid(totals);
  const { busy, mark } = usePayMark();

  const showRunning = (running: WorkDay[]) => navigation.navigate('work-days', { workDays: running });
  const toggle = () =>
    wage > 0 || isPaid
      ? void mark({ userId, dateRange, workDays, showRunning }, !isPaid)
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
  const fold = useAnimatedStyle(() => ({ height: PAY_ASSIST_HEIGHT * Math.min(Math.max(scrollTrans.get(), 0), 1) }));
  const fade = useAnimatedStyle(() => ({ opacity: scrollTrans.get() }));
  const look = { numberOfLines: 1, allowFontScaling: false, style: AppTheme.titleLargeWhite };
  const isKnown = arrival === 'arrived';
  const placeholder = { loading: !isKnown, width: 80, height: 24, backgroundColor: colors.lightShadow };
  const block = { hoverStyle: styles.touched, pressedStyle: styles.touched, style: styles.block };
  return (
    <Animated.View style={[styles.bar, fold]}>
      <Animated.View style={[styles.content, fade]}>
        <View style={styles.time}>
          <RowSurface {...block} onPress={on.openWorkDayTotals}>
            <Figure label={t('common:total_time')}>
              <LoadingPlaceholder {...placeholder}>
                <Text {...look}>{formatHours(totals.duration, t)}</Text>
              </LoadingPlaceholder>
            </Figure>
            <Icon svgId={SvgIds.verticalDots} tint={colors.white} />
          </RowSurface>
        </View>
        <View style={[styles.pay, isKnown && { backgroundColor: payColor(isPaid) }]}>
          <RowSurface {...block} onPress={on.onEditUser}>
            {arrival === 'failed' ? (
              <Text style={AppTheme.textMediumWhite}>{t('common:failed_to_load')}</Text>
            ) : wage > 0 ? (
              <Figure label={t('common:unpaid')}>
                <LoadingPlaceholder {...placeholder}>
                  <CurrencyText {...look} value={totals.unpaidCost} />
                </LoadingPlaceholder>
              </Figure>
            ) : (
              <Text {...look}>{t('common:set_wage')}</Text>
            )}
          </RowSurface>
          {isKnown && (
            <PayButton
              twoLines
              isPaid={isPaid}
              loading={loading}
              onPress={on.onPayButtonPress}
              buttonStyle={styles.button}
            />
          )}
        </View>
      </Animated.View>
    </Animated.View>
  );
}

function Figure({ label, children }: { label: string; children: ReactNode }) {
  const { webLayout } = useDimensions();
  return (
    <View style={[styles.figure, webLayout && styles.inline]}>
      {webLayout && <Text style={AppTheme.textMediumWhite}>{label}:</Text>}
      {children}
      {!webLayout && (
        <Text numberOfLines={1} allowFontScaling={false} style={AppTheme.textSmallWhite}>
          {label}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { overflow: 'hidden', backgroundColor: colors.darkGrey },
  content: { flexDirection: 'row', height: PAY_ASSIST_HEIGHT },
  time: { flex: 1, flexDirection: 'row' },
  // A long amount widens it rather than being cut.
  pay: { minWidth: '60%', flexDirection: 'row' },
  block: {
    ...AppTheme.rowBetween,
    flexGrow: 1,
    flexShrink: 1,
    paddingStart: HORIZONTAL_PADDING,
    paddingEnd: spacing('sm'),
  },
  touched: { backgroundColor: colors.lightShadow },
  figure: { flexShrink: 1 },
  inline: { flexDirection: 'row', alignItems: 'baseline', gap: spacing('sm') },
  button: { minWidth: 96, borderRadius: 0, borderStartWidth: 1, borderStartColor: colors.lightShadow },
});
