import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { decrementPayPeriod, incrementPayPeriod } from '@/domain/dates/payPeriods';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import { formatTextPayPeriod } from '@/domain/utils/format';

interface PayPeriodPickerProps {
  dateRange: DateRange;
  company: Pick<Company, 'payPeriod' | 'cutOffs'>;
  onChange: (dateRange: DateRange) => void;
  style?: StyleProp<ViewStyle>;
}

/** Steps through the company's pay periods. The earlier one lies to the left in every language. */
export function PayPeriodPicker({ dateRange, company: { payPeriod, cutOffs }, onChange, style }: PayPeriodPickerProps) {
  const arrow = { lightStyle: true, size: 25, style: styles.arrow };
  const step = (toNeighbour: typeof incrementPayPeriod) => () => onChange(toNeighbour(dateRange, payPeriod, cutOffs));
  return (
    <View style={[styles.row, style]}>
      <IconButton {...arrow} icon={SvgIds.arrowLeft} onPress={step(decrementPayPeriod)} />
      <Text aria-live="polite" style={styles.range}>
        {formatTextPayPeriod(dateRange)}
      </Text>
      <IconButton {...arrow} icon={SvgIds.arrowRight} onPress={step(incrementPayPeriod)} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { ...AppTheme.rowBetween, flexDirection: isRTL ? 'row-reverse' : 'row', gap: spacing('md') },
  arrow: { borderWidth: 0 },
  range: { ...AppTheme.titleLarge, ...AppTheme.centerText, flexShrink: 1 },
});
