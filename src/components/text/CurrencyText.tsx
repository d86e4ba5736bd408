import { useMemo } from 'react';
import { localizeCurrency } from '@/domain/pay/money';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { Text, type TextProps } from './Text';
import { AppTheme } from '../theme';

interface CurrencyTextProps extends Omit<TextProps, 'children'> {
  value?: number | string;
}

/** An amount in the company's currency. */
export function CurrencyText({ value = 0, style, ...props }: CurrencyTextProps) {
  const { currencyCode } = useAppSelector(getCompany);
  const text = useMemo(() => localizeCurrency(Number(value), currencyCode), [value, currencyCode]);
  return (
    <Text {...props} style={[AppTheme.textLarge, style]}>
      {text}
    </Text>
  );
}
