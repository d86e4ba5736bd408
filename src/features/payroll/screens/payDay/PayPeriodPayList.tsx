import { useCallback, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useLayoutSize, useUpdatedRef } from '@/components/hooks/hooks';
import { useSheet } from '@/components/hooks/useSheet';
import { SvgIds } from '@/components/icons/Icon';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { employeeFromCompany, getWage } from '@/domain/company/people';
import { DateRangeModes } from '@/domain/constants';
import type { DateRange } from '@/domain/records/dateRange';
import type { Employee } from '@/domain/records/people';
import type { WorkDay } from '@/domain/records/workDay';
import { EditEmployeeModalManager } from '@/features/employees/views';
import { TotalsChartSheet } from '@/features/timesheets/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isAllPaid } from '../../marking/isAllPaid';
import type { PaidRange } from '../../marking/usePayMark';
import { PayRow, PayRowPlaceholders } from './PayRow';
import type { usePayPeriod } from './usePayPeriod';

interface PayListProps extends ReturnType<typeof usePayPeriod> {
  dateRange: DateRange;
  /** Left out where the running work days stand beside the list. */
  showRunning?: (workDays: WorkDay[]) => void;
  onMark: () => void;
}

/** From this width on a row fits into one line. */
const ONE_LINE_WIDTH = 680;

/** A row for each member who has anything to be paid for in the period. */
export function PayPeriodPayList(props: PayListProps) {
  const { company, employees, workDays, leave, totals, hasFailed, dateRange, showRunning, onMark } = props;
  const isOnline = useAppSelector((state) => state.network.connected);
  const { layout, handleLayout } = useLayoutSize();
  const { webLayout } = useDimensions();
  const isWide = layout ? layout.width >= ONE_LINE_WIDTH : webLayout;
  const wageSheet = useSheet<string>();
  const breakdown = useSheet<string>();

  const latest = useUpdatedRef({ workDays, leave, totals, dateRange, showRunning, onMark });
  const getPaidRange = useCallback(
    (userId: string): PaidRange => {
      const { workDays: all = [], totals: sums, ...period } = latest.current;
      const { cost } = sums?.employeeTotals?.[userId] ?? {};
      return { ...period, userId, cost, workDays: all.filter(({ employeeID }) => employeeID === userId) };
    },
    [latest],
  );

  const owner = useMemo(() => employeeFromCompany(company), [company]);
  const totalsOf = (userId = '') => totals?.employeeTotals?.[userId];
  const members = [owner, ...employees.filter(({ id }) => id !== owner.id)].filter(({ id }) => totalsOf(id));
  function renderRow({ item: member }: { item: Employee }) {
    const own = totalsOf(member.id) ?? {};
    const isPaid = isAllPaid(own);
    return (
      <PayRow
        member={member}
        hasWage={getWage(company, member) > 0}
        isPaid={isPaid}
        duration={isPaid ? own.duration : own.unpaidDuration}
        cost={isPaid ? own.cost : own.unpaidCost}
        isWide={isWide}
        getPaidRange={getPaidRange}
        onSetWage={wageSheet.open}
        onBreakdown={breakdown.open}
      />
    );
  }

  const employeeName = members.find(({ id }) => id === breakdown.subject)?.name || t('common:employee');
  return (
    <View style={AppTheme.flex} onLayout={handleLayout}>
      <AnimatedFlatList
        data={members}
        keyExtractor={({ id }) => id}
        renderItem={renderRow}
        initialNumToRender={15}
        ListEmptyComponent={
          totals || hasFailed || !isOnline ? (
            <EmptyText
              svgId={SvgIds.timesheet}
              title={t(totals ? 'timeSheet:no_hours_section' : 'common:failed_to_load')}
              style={styles.notice}
            />
          ) : (
            <Loading key={dateRange.start} isWide={isWide} />
          )
        }
      />
      <EditEmployeeModalManager {...wageSheet.modal} userId={wageSheet.subject} placement="pay day screen" />
      <TotalsChartSheet
        {...breakdown.modal}
        title={t('work_day:totals_employee', { employeeName })}
        totals={totalsOf(breakdown.subject)}
        dateRange={dateRange}
        dateRangeMode={DateRangeModes.payPeriod}
        showWages
      />
    </View>
  );
}

const SLOW_AFTER = 3000;

function Loading({ isWide }: { isWide: boolean }) {
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), SLOW_AFTER);
    return () => clearTimeout(timer);
  }, []);
  return (
    <>
      <PayRowPlaceholders isWide={isWide} />
      {isSlow && <Text style={[AppTheme.textMeta, styles.notice]}>{t('work_day:loading_full_pay_period')}</Text>}
    </>
  );
}

const styles = StyleSheet.create({
  notice: { ...AppTheme.centerText, alignSelf: 'center', margin: spacing('xxl') },
});
