import { useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { CheckboxLabel } from '@/components/inputs/Checkbox';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { confirmDeleteItem } from '@/domain/platform/alerts';
import { roundMoney } from '@/domain/pay/money';
import type { InvoiceLineItem } from '@/domain/records/invoice';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';
import { ConfirmSheet } from './ConfirmSheet';

interface LineItemEditModalProps extends DialogFrame {
  /** None for a new one. */
  lineItem?: InvoiceLineItem;
  currencyCode?: string;
  onSave: (item: InvoiceLineItem) => void;
  onDelete: (item: InvoiceLineItem) => void;
}

export const LineItemEditModal = withFreshStart(function LineItemEdit(props: LineItemEditModalProps) {
  const { lineItem, currencyCode, onSave, onDelete, ...sheet } = props;
  const alert = useAlert();
  const quantityInput = useRef<TextInput>(null);
  const subtotalInput = useRef<TextInput>(null);
  const [item, setItem] = useState<InvoiceLineItem>(
    () => lineItem ?? { id: generateUid(), description: '', quantity: '', subtotal: '', taxable: true },
  );
  const change = (changes: Partial<InvoiceLineItem>) => setItem((held) => ({ ...held, ...changes }));

  const confirm = () => {
    // To whole cents, so that the printed lines add up to the printed subtotal.
    onSave({ ...item, subtotal: String(roundMoney(Number(item.subtotal), currencyCode)) });
    sheet.onRequestClose();
  };
  const remove = async () => {
    if (!(await confirmDeleteItem(alert, t))) return;
    onDelete(item);
    sheet.onRequestClose();
  };
  const deleteButton = lineItem && (
    <QuietSurface slop="small" onPress={remove}>
      <Text style={styles.delete}>{t('common:delete')}</Text>
    </QuietSurface>
  );
  return (
    <ConfirmSheet
      {...sheet}
      title={t('invoices:line_item')}
      HeaderRight={deleteButton}
      confirmDisabled={!item.description || !item.quantity || !item.subtotal}
      onConfirm={confirm}
    >
      <ModalTextInput
        TextInputComponent={SheetTextInput}
        placeholder={t('job:description')}
        value={item.description}
        returnKeyType="next"
        onChangeText={(description) => change({ description })}
        onSubmitEditing={() => quantityInput.current?.focus()}
      />
      <ModalTextInput
        TextInputComponent={SheetTextInput}
        innerRef={quantityInput}
        placeholder={t('invoices:quantity')}
        value={item.quantity}
        returnKeyType="next"
        onChangeText={(quantity) => change({ quantity })}
        onSubmitEditing={() => subtotalInput.current?.focus()}
      />
      <ModalTextInput
        numberInput="money"
        signed
        currency={currencyCode}
        TextInputComponent={SheetTextInput}
        innerRef={subtotalInput}
        placeholder={t('invoices:subtotal')}
        value={item.subtotal}
        onChangeText={(subtotal) => change({ subtotal })}
      />
      <CheckboxLabel
        label={t('invoices:taxable')}
        active={item.taxable}
        onPress={() => change({ taxable: !item.taxable })}
      />
    </ConfirmSheet>
  );
});

const styles = StyleSheet.create({
  delete: { ...AppTheme.subtitle, color: colors.red, paddingHorizontal: spacing('sm') },
});
