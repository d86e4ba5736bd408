/*
 * Draws one field of a section form: an optional title input, an input for the value and an icon
 * that deletes or hides the field. It keeps no state; each edit hands the parent a copy of the
 * field with one property replaced. ValueInput picks a date picker or a text input by the field's
 * type. The memo pays off just while the parent passes the same field and callbacks, which
 * EditableFields ensures with useCallback.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { emailInput } from '@/components/inputs/TextInput';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { formatInvoiceDate, readInvoiceDate } from '@/domain/invoices/settings';
import type { InvoiceField } from '@/domain/records/invoice';
import { AppDateInput } from '@/features/calendar/views';
import { t } from '@/i18n';

interface EditableFieldProps {
  field: InvoiceField;
  /** Whether its value can be changed. */
  editable: boolean;
  /** Marks what is empty. */
  error: boolean;
  largeScreenLayout: boolean;
  onChange: (field: InvoiceField) => void;
  onDelete: (id: string) => void;
}

/** One line of the form. A custom one has a title to type and can be deleted; the others can be hidden. */
export const EditableField = memo(function EditableField(props: EditableFieldProps) {
  const { field, error, largeScreenLayout, onChange, onDelete } = props;
  const { id, title, type, visible } = field;
  const isCustom = type === 'custom';
  // Hiding flips visible and leaves the field with its value in the list, so it can be shown
  // again, whereas deleting takes a custom field out of the list.
  const action = isCustom
    ? { svgId: SvgIds.close, accessibilityLabel: `${t('common:delete')} ${title}`, onPress: () => onDelete(id) }
    : {
        svgId: visible ? SvgIds.showPassword : SvgIds.hidePassword,
        accessibilityLabel: t(visible ? 'invoices:hide_field' : 'invoices:show_field', { title }),
        onPress: () => onChange({ ...field, visible: !visible }),
      };
  // On a large screen title and value share the row equally; otherwise this is false, which adds
  // no style, and they stand below each other.
  const share = largeScreenLayout && AppTheme.flex;
  return (
    <View style={styles.row}>
      <View style={[AppTheme.flex, largeScreenLayout && styles.sideBySide]}>
        {isCustom && (
          <ModalTextInput
            placeholder="Field title"
            value={title}
            error={error && !title}
            onChangeText={(typed) => onChange({ ...field, title: typed })}
            containerStyle={share}
          />
        )}
        <View style={share}>
          <ValueInput {...props} />
        </View>
      </View>
      <Icon {...action} withHitSlop size={iconSize('sm')} tint={colors.grey} containerStyle={styles.action} />
    </View>
  );
});

function ValueInput({ field, editable, error, onChange }: EditableFieldProps) {
  const { title, type, value } = field;
  const setValue = (changed: string) => onChange({ ...field, value: changed });
  // The mark goes to an empty input alone. A custom field with a value but no title is marked at
  // its title, and the value stays plain.
  const input = { placeholder: type === 'custom' ? 'Enter text' : title, value, error: error && !value };
  // Dates are stored as text like other values, so they are read into a date for the picker and
  // formatted back on a change. Pressing the input opens the picker instead of a keyboard.
  if (type === 'invoiceDate' || type === 'dueDate') {
    return (
      <AppDateInput
        formatted
        date={readInvoiceDate(value)}
        onChangeDate={(day) => setValue(formatInvoiceDate(day))}
        renderInput={({ onPress }) => <ModalTextInput {...input} onPress={onPress} />}
      />
    );
  }
  return (
    <ModalTextInput
      {...input}
      editable={editable}
      {...(type === 'email' && emailInput)}
      onChangeText={setValue}
      style={!editable && styles.fixed}
    />
  );
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'flex-end', gap: spacing('md') },
  sideBySide: { flexDirection: 'row', gap: spacing('md') },
  action: { marginBottom: spacing('sm') },
  fixed: { color: colors.grey },
});
