import { StyleSheet, View } from 'react-native';
import { useModalState } from '@/components/hooks/hooks';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { CurrencyText } from '@/components/text/CurrencyText';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { localizeCurrency } from '@/domain/pay/money';
import type { LaborRate } from '@/domain/records/laborRate';
import type { BreakdownCategory, BreakdownEntry } from '@/domain/records/totals';
import { formatHours } from '@/domain/utils/format';
import { AvatarList, EmployeeModal } from '@/features/employees/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getWorkDayTasksCache } from '@/store/selectors';
import { describeLaborRate } from './breakdown';
import { TotalsLine } from './TotalsLine';

interface TotalsBreakdownItemProps extends Partial<BreakdownEntry> {
  type: BreakdownCategory;
  /** The hourly rate, as decimal text. */
  rateIncrease: string;
  hideEmployees?: boolean;
}

/** The time and cost at one rate. */
export function TotalsBreakdownItem(props: TotalsBreakdownItemProps) {
  const { type, rateIncrease, duration, cost, taskId, laborRate, employees, hideEmployees } = props;
  const { currencyCode } = useAppSelector(getCompany);
  const task = useAppSelector((state) => (taskId ? getWorkDayTasksCache(state).get(taskId) : undefined));
  const isUnpaid = type === 'timeOffUnpaid';
  return (
    <View style={styles.item}>
      <View style={styles.heading}>
        <Text style={AppTheme.subtitleMedium}>
          {isUnpaid
            ? t('common:unpaid')
            : `${t('common:rate')}: ${localizeCurrency(Number(rateIncrease), currencyCode)}`}
        </Text>
        {!!laborRate?.modifications?.length && <LaborRateModifications laborRate={laborRate} currency={currencyCode} />}
      </View>
      <TotalsLine label={t('common:duration')}>{type === 'statOff' ? '--' : formatHours(duration, t)}</TotalsLine>
      <TotalsLine label={t('common:labor_cost')}>
        {isUnpaid ? '--' : <CurrencyText value={cost} style={AppTheme.subtitle} />}
      </TotalsLine>
      {task && <TotalsLine label={t('common:task')}>{task.title}</TotalsLine>}
      {!hideEmployees && !!employees?.length && <Employees userIds={employees} />}
    </View>
  );
}

const LaborRateModifications = ({ laborRate, currency }: { laborRate: LaborRate; currency?: string }) => (
  <View style={styles.steps}>
    {describeLaborRate(laborRate, currency).map(({ text, label }, index) => (
      <Text key={index} style={AppTheme.textSmall}>
        {text}
        <Text style={AppTheme.textSmallMeta}>{label}</Text>
      </Text>
    ))}
  </View>
);

function Employees({ userIds }: { userIds: readonly string[] }) {
  const [visible, toggle] = useModalState();
  const title = t('Screen_Title:employees');
  return (
    <>
      <QuietSurface onPress={toggle(true)}>
        <TotalsLine label={title}>
          <AvatarList showAllUserNames userIds={userIds} avatarSize={26} style={styles.avatars} />
        </TotalsLine>
      </QuietSurface>
      <EmployeeModal title={title} userIds={userIds} visible={visible} onRequestClose={toggle(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  item: { paddingTop: spacing('lg'), paddingBottom: spacing('xs') },
  heading: { gap: spacing('xxs'), paddingBottom: spacing('sm') },
  steps: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing('xs') },
  avatars: { justifyContent: 'flex-end' },
});
