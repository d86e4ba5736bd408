import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { getTaxLabel, getTaxPercentText, isPriced } from '@/domain/invoices/sums';
import { localizeCurrency } from '@/domain/pay/money';
import type { InvoiceLineItem } from '@/domain/records/invoice';
import { t } from '@/i18n';

interface LineItemProps {
  lineItem: InvoiceLineItem;
  currencyCode?: string;
  taxAmount: string;
  taxLabel: string;
  onEdit: (item: InvoiceLineItem) => void;
}

const ICON_SIZE = 18;
/** What the edit icons take at the end of the rows. */
export const EDIT_COLUMN_WIDTH = ICON_SIZE + spacing('md');

export const LineItemHeaders = ({ headers: [description, ...figures] }: { headers: readonly string[] }) => (
  <View style={[AppTheme.borderLightBottom, styles.row, styles.headers]}>
    <Text style={[AppTheme.inputHeader, styles.description]}>{description}</Text>
    {figures.map((title, index) => (
      <Figure key={index} text={title} style={AppTheme.inputHeader} />
    ))}
  </View>
);

/** A line in the large layout. */
export const LineItemTableCell = memo(function LineItemTableCell(props: LineItemProps) {
  const { lineItem, taxAmount } = props;
  return (
    <Line {...props}>
      <Text style={[AppTheme.subtitle, styles.description]}>{lineItem.description}</Text>
      <Figure text={lineItem.quantity} />
      <Figure text={getTaxPercentText(lineItem, taxAmount)} style={AppTheme.textMeta} />
      <Figure text={amountText(props)} style={AppTheme.subtitle} />
    </Line>
  );
});

/** A line in the narrow layout. */
export const LineItem = memo(function LineItem(props: LineItemProps) {
  const { lineItem, taxAmount } = props;
  return (
    <Line {...props}>
      <View style={AppTheme.flex}>
        <View style={styles.pair}>
          <Text style={[AppTheme.subtitle, AppTheme.flex]}>{lineItem.description}</Text>
          <Text style={AppTheme.subtitle}>{amountText(props)}</Text>
        </View>
        <View style={styles.pair}>
          <Text style={[AppTheme.textSmallMeta, AppTheme.flex]}>{`Qty: ${lineItem.quantity}`}</Text>
          <Text style={[AppTheme.textSmallMeta, styles.tax]}>
            {`${getTaxLabel(props)}: ${getTaxPercentText(lineItem, taxAmount)}`}
          </Text>
        </View>
      </View>
    </Line>
  );
});

const Line = ({ lineItem, onEdit, children }: LineItemProps & { children: ReactNode }) => (
  <View style={[AppTheme.borderLightBottom, styles.row]}>
    {children}
    <Icon
      withHitSlop
      svgId={SvgIds.edit}
      size={ICON_SIZE}
      tint={colors.grey}
      accessibilityLabel={`${t('common:edit')}, ${lineItem.description}`}
      onPress={() => onEdit(lineItem)}
    />
  </View>
);

const Figure = ({ text, style }: { text: string; style?: StyleProp<TextStyle> }) => (
  <View style={[AppTheme.flex, AppTheme.flexEnd]}>
    <Text style={style}>{text}</Text>
  </View>
);

const amountText = ({ lineItem, currencyCode }: LineItemProps) =>
  isPriced(lineItem) ? localizeCurrency(lineItem.subtotal, currencyCode) : '-';

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing('md'), paddingVertical: 10 },
  headers: { paddingEnd: EDIT_COLUMN_WIDTH },
  description: { flex: 2.4 },
  pair: { flexDirection: 'row', gap: spacing('sm') },
  tax: { maxWidth: '60%' },
});
