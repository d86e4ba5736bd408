import { useState } from 'react';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import type { InvoiceSettings } from '@/domain/records/invoice';
import { changedFields } from '@/domain/utils/mergeChanges';
import { t } from '@/i18n';
import { ConfirmSheet } from './ConfirmSheet';

export type TaxSettings = Pick<InvoiceSettings, 'taxLabel' | 'taxAmount'>;

interface TaxSettingsModalProps extends DialogFrame {
  taxSettings: TaxSettings;
  /** An empty percent takes the tax away. */
  onSave: (changes: Partial<TaxSettings>) => void;
}

export const TaxSettingsModal = withFreshStart(function TaxSettingsForm(props: TaxSettingsModalProps) {
  const { taxSettings, onSave, ...sheet } = props;
  const [opened] = useState<TaxSettings>({ taxLabel: taxSettings.taxLabel, taxAmount: taxSettings.taxAmount });
  const [taxLabel, setTaxLabel] = useState(opened.taxLabel);
  const [taxAmount, setTaxAmount] = useState(opened.taxAmount);
  const confirm = () => {
    onSave(changedFields(opened, { taxLabel, taxAmount }));
    sheet.onRequestClose();
  };
  return (
    <ConfirmSheet {...sheet} title={t('invoices:edit_tax_settings')} onConfirm={confirm}>
      <ModalTextInput
        TextInputComponent={SheetTextInput}
        placeholder={t('invoices:tax_label')}
        value={taxLabel}
        onChangeText={setTaxLabel}
      />
      <ModalTextInput
        numberInput
        TextInputComponent={SheetTextInput}
        placeholder={t('invoices:tax_percent')}
        value={taxAmount}
        onChangeText={setTaxAmount}
      />
    </ConfirmSheet>
  );
});
