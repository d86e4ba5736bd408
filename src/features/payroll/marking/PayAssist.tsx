import type { ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useAlert } from '@/components/dialogs/alert';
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
import { formatDateRange, formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getUser, workDayEmployeeTotals, workDaysEmployeeDateRange } from '@/store/selectors';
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
  // Before its first work days have arrived, a press would mark the leave alone.
  const isUnknown = useAppSelector(({ workDays: { employeeListState } }) => {
    const days = employeeListState.get(userId)?.get(formatDateRange(dateRange));
    return Boolean(days?.loading && !days.valid);
  });
  const workDays = useAppSelector((state) => workDaysEmployeeDateRange(state, { userId, dateRange }));
  const totals = useAppSelector((state) => workDayEmployeeTotals(state, { userId, dateRange }));
  const isPaid = isAllPaid(totals);
  const { busy, mark } = usePayMark();

  const showRunning = (running: WorkDay[]) => navigation.navigate('work-days', { workDays: running });
  const toggle = () =>
    wage > 0 || isPaid
      ? void mark({ userId, dateRange, workDays, showRunning }, !isPaid)
      : alert(t('employee:no_wage_entered_error_title'), t('employee:no_wage_entered_error_message'));
  return <PayAssist {...bar} {...{ wage, totals, isPaid }} loading={busy || isUnknown} onPayButtonPress={toggle} />;
}

interface PayAssistProps extends BarProps {
  wage: number;
  loading: boolean;
  totals: TotalsData;
  isPaid: boolean;
  onPayButtonPress: () => void;
}

function PayAssist({ wage, loading, totals, isPaid, scrollTrans, ...on }: PayAssistProps) {
  const fold = useAnimatedStyle(() => ({ height: PAY_ASSIST_HEIGHT * Math.min(Math.max(scrollTrans.get(), 0), 1) }));
  const fade = useAnimatedStyle(() => ({ opacity: scrollTrans.get() }));
  const look = { numberOfLines: 1, allowFontScaling: false, style: AppTheme.titleLargeWhite };
  const block = { hoverStyle: styles.touched, pressedStyle: styles.touched, style: styles.block };
  return (
    <Animated.View style={[styles.bar, fold]}>
      <Animated.View style={[styles.content, fade]}>
        <View style={styles.time}>
          <RowSurface {...block} onPress={on.openWorkDayTotals}>
            <Figure label={t('common:total_time')}>
              <Text {...look}>{formatHours(totals.duration, t)}</Text>
            </Figure>
            <Icon svgId={SvgIds.verticalDots} tint={colors.white} />
          </RowSurface>
        </View>
        <View style={[styles.pay, { backgroundColor: payColor(isPaid) }]}>
          <RowSurface {...block} onPress={on.onEditUser}>
            {wage > 0 ? (
              <Figure label={t('common:unpaid')}>
                <CurrencyText {...look} value={totals.unpaidCost} />
              </Figure>
            ) : (
              <Text {...look}>{t('common:set_wage')}</Text>
            )}
          </RowSurface>
          <PayButton
            twoLines
            isPaid={isPaid}
            loading={loading}
            onPress={on.onPayButtonPress}
            buttonStyle={styles.button}
          />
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
