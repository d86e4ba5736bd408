import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { getInvoiceTotals, getTaxLabel } from '@/domain/invoices/sums';
import { localizeCurrency } from '@/domain/pay/money';
import type { Invoice } from '@/domain/records/invoice';
import { t } from '@/i18n';
import { EDIT_COLUMN_WIDTH } from './lineItemRows';

interface InvoiceSumsProps {
  invoice: Invoice;
  currencyCode?: string;
  largeScreenLayout: boolean;
  onEditTax: () => void;
}

export function InvoiceSums({ invoice, currencyCode, largeScreenLayout, onEditTax }: InvoiceSumsProps) {
  const { lineItems, settings } = invoice;
  const { taxAmount } = settings;
  const { subtotal, tax, total } = useMemo(
    () => getInvoiceTotals(lineItems, taxAmount, currencyCode),
    [lineItems, taxAmount, currencyCode],
  );
  const money = (amount: number) => localizeCurrency(amount, currencyCode);
  return (
    <View style={[styles.sums, largeScreenLayout && styles.atEnd]}>
      <Sum title={t('invoices:subtotal')} amount={money(subtotal)} />
      {taxAmount ? (
        <Sum title={getTaxLabel(settings)} amount={money(tax)} />
      ) : (
        <Link text={t('invoices:tax_not_set_up')} onPress={onEditTax} />
      )}
      <Sum isTotal title={t('invoices:total')} amount={money(total)} />
      {!!taxAmount && <Link text={t('invoices:edit_tax_settings')} onPress={onEditTax} />}
    </View>
  );
}

const Sum = ({ title, amount, isTotal }: { title: string; amount: string; isTotal?: boolean }) => (
  <View style={styles.sum}>
    <Text style={[isTotal ? AppTheme.textMedium : AppTheme.textMeta, AppTheme.flex]}>{`${title}:`}</Text>
    <Text style={isTotal ? AppTheme.subtitleExtraLarge : AppTheme.subtitle}>{amount}</Text>
  </View>
);

const Link = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <QuietSurface slop="small" onPress={onPress} style={styles.link}>
    <Text style={styles.linkText}>{text}</Text>
  </QuietSurface>
);

const styles = StyleSheet.create({
  sums: { gap: spacing('sm'), paddingTop: spacing('md'), paddingEnd: EDIT_COLUMN_WIDTH },
  atEnd: { width: 320, alignSelf: 'flex-end' },
  sum: { flexDirection: 'row', alignItems: 'baseline', gap: spacing('md') },
  link: { alignSelf: 'flex-end' },
  linkText: { ...AppTheme.subtitleSmall, color: colors.highlight },
});
