import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import type { TimeOffRequest, TimeOffUnit } from '@/domain/records/timeOff';
import { getBalancesFromRequest } from '@/domain/timeOff/requests';
import { t } from '@/i18n';
import { formStyles } from '../forms/formStyles';

/** What a request takes; with `available`, also what there is to take from. */
export function BalanceBox({ request, available }: { request: TimeOffRequest; available?: number }) {
  const unit = request.timeUnit;
  const { balanceUsed, unpaidBalance } = getBalancesFromRequest(request, available ?? 0, unit);
  return (
    <View style={[formStyles.box, formStyles.apart]}>
      <Text role="heading" style={AppTheme.sectionTitle}>
        {t('common:balance')}
      </Text>
      {available !== undefined && (
        <>
          <Line label={t('timeOff:available_balance')} amount={available} unit={unit} />
          <View style={formStyles.rule} />
        </>
      )}
      <Line large label={t('common:requested')} amount={balanceUsed} unit={unit} />
      {unpaidBalance !== 0 && <Line label={t('common:unpaid')} amount={unpaidBalance} unit={unit} />}
    </View>
  );
}

const SINGULAR = { days: 'day', hours: 'hour' } as const;

const Line = ({
  label,
  amount,
  unit,
  large,
}: {
  label: string;
  amount: number;
  unit: TimeOffUnit;
  large?: boolean;
}) => (
  <View style={styles.line}>
    <Text style={large ? AppTheme.textMediumMeta : AppTheme.textMeta}>{`${label}: `}</Text>
    <Text style={large ? AppTheme.textMeta : AppTheme.textSmallMeta}>
      <Text style={large ? AppTheme.subtitleExtraLarge : AppTheme.subtitle}>{amount}</Text>
      {` ${t(`common:${amount === 1 ? SINGULAR[unit] : unit}`)}`}
    </Text>
  </View>
);

const styles = StyleSheet.create({ line: { ...AppTheme.rowBetween, alignItems: 'baseline', gap: spacing('sm') } });
