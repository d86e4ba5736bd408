import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useSheet } from '@/components/hooks/useSheet';
import { AppTheme, spacing } from '@/components/theme';
import { getLineItemHeaders } from '@/domain/invoices/sums';
import type { Invoice, InvoiceLineItem } from '@/domain/records/invoice';
import { t } from '@/i18n';
import { InvoiceSums } from './InvoiceSums';
import { LineItemEditModal } from './LineItemEditModal';
import { LineItem, LineItemHeaders, LineItemTableCell } from './lineItemRows';
import { LoadLaborHoursModal } from './LoadLaborHoursModal';
import { type TaxSettings, TaxSettingsModal } from './TaxSettingsModal';

export interface LineItemsProps {
  invoice: Invoice;
  currencyCode?: string;
  largeScreenLayout: boolean;
  /** `opened` is what its sheet began with. */
  onSaveLineItem: (item: InvoiceLineItem, opened?: InvoiceLineItem) => void;
  onDeleteLineItem: (item: InvoiceLineItem) => void;
  onLaborHoursLineItemsSaved: (items: InvoiceLineItem[]) => void;
  onTaxSettingsUpdated: (changes: Partial<TaxSettings>) => void;
}

/** The lines with their sums, and the sheets that change them. */
export function LineItems(props: LineItemsProps) {
  const { invoice, currencyCode, largeScreenLayout } = props;
  const { settings, lineItems = [] } = invoice;
  const itemSheet = useSheet<InvoiceLineItem | undefined>();
  const laborSheet = useSheet();
  const taxSheet = useSheet();
  const Row = largeScreenLayout ? LineItemTableCell : LineItem;
  return (
    <View>
      {largeScreenLayout && lineItems.length > 0 && <LineItemHeaders headers={getLineItemHeaders(settings)} />}
      {lineItems.map((item) => (
        <Row
          key={item.id}
          lineItem={item}
          currencyCode={currencyCode}
          taxAmount={settings.taxAmount}
          taxLabel={settings.taxLabel}
          onEdit={itemSheet.open}
        />
      ))}
      <View style={[AppTheme.row, AppTheme.borderLightBottom, styles.buttons]}>
        <ButtonSmall lightStyle label={t('invoices:load_labor_hours')} onPress={() => laborSheet.open()} />
        <ButtonSmall lightStyle label={t('invoices:add_line_item')} onPress={() => itemSheet.open(undefined)} />
      </View>
      <InvoiceSums
        invoice={invoice}
        currencyCode={currencyCode}
        largeScreenLayout={largeScreenLayout}
        onEditTax={() => taxSheet.open()}
      />
      <LineItemEditModal
        {...itemSheet.modal}
        lineItem={itemSheet.subject}
        currencyCode={currencyCode}
        onSave={(item) => props.onSaveLineItem(item, itemSheet.subject)}
        onDelete={props.onDeleteLineItem}
      />
      <LoadLaborHoursModal {...laborSheet.modal} onSave={props.onLaborHoursLineItemsSaved} />
      <TaxSettingsModal {...taxSheet.modal} taxSettings={settings} onSave={props.onTaxSettingsUpdated} />
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { flexWrap: 'wrap', gap: spacing('sm'), paddingVertical: spacing('lg') } });
