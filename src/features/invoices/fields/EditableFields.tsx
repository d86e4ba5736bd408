/*
 * Shows a section's fields either as printed lines or as a form that works on its own copy. The
 * copy lives in rows, and given remembers the list it was based on, so a new list from the parent
 * can be merged with unsaved edits. The save button and the registered finish function both end in
 * save, which checks titles and required fields before it calls onSave. Through addForm the
 * surrounding editor learns whether the form has unsaved changes and gets a way to finish it.
 */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { getPrintedFields } from '@/domain/invoices/fields';
import type { InvoiceField, InvoiceFieldType } from '@/domain/records/invoice';
import { deepEqual } from '@/domain/utils/collections';
import { generateUid } from '@/domain/utils/ids';
import { mergeLists } from '@/domain/utils/mergeChanges';
import { t } from '@/i18n';
import { DraggableRows } from './DraggableRows';
import { EditableField } from './EditableField';

interface EditableFieldsProps {
  fields: InvoiceField[];
  editable: boolean;
  onSave: (fields: InvoiceField[]) => void;
  /** Each needs a value; hidden lines count. */
  requiredFields?: readonly InvoiceFieldType[];
  /** Nothing goes out without the required ones, also when nobody has edited the section. */
  isMandatory?: boolean;
  nonEditableFields?: readonly InvoiceFieldType[];
  largeScreenLayout: boolean;
  /** Answers with what takes it off again. */
  addForm: (form: OpenForm) => () => void;
}

/** A section on screen, as its editor knows it. */
export interface OpenForm {
  /** Somebody has typed what is not saved yet. */
  isChanged: boolean;
  /** Saves it as far as that is needed, and tells whether nothing is left to do in it. */
  finish: () => boolean;
}

/** The lines of a section: as they are printed, or as a form that changes nothing until it is saved. */
export function EditableFields(props: EditableFieldsProps) {
  const { fields, editable, onSave, requiredFields = [], nonEditableFields = [], largeScreenLayout, addForm } = props;
  const { isMandatory = false } = props;
  const alert = useAlert();
  const [given, setGiven] = useState(fields);
  const [rows, setRows] = useState(fields);
  const [marked, setMarked] = useState<readonly InvoiceFieldType[]>([]);
  // State is set during rendering here, so React renders again at once with the new rows. The
  // condition ends this, because given then equals fields. It compares by identity, so the parent
  // must pass the same array as long as nothing has changed.
  if (fields !== given) {
    // Untouched rows, and rows that come back as the very array handed to onSave, are replaced by
    // the new list as it is. Otherwise mergeLists gets given as the common base of the incoming
    // list and the local edits.
    setGiven(fields);
    // Somebody else may have changed the section while it is edited here.
    setRows(rows === given || rows === fields ? fields : mergeLists(fields, given, rows, 'id'));
  }
  // Working from the held rows keeps change and remove free of dependencies, so the memoized
  // fields whose row did not change are not drawn again.
  const change = useCallback((changed: InvoiceField) => {
    setRows((held) => held.map((row) => (row.id === changed.id ? changed : row)));
  }, []);
  const remove = useCallback((id: string) => setRows((held) => held.filter((row) => row.id !== id)), []);

  // A new line starts without a title, so it has to be given one or be deleted before the section
  // can be saved.
  const add = () => setRows([...rows, { id: generateUid(), title: '', value: '', type: 'custom', visible: true }]);
  const missing = requiredFields.filter((type) => !rows.some((row) => row.type === type && row.value));
  const save = (): boolean => {
    const untitled = rows.filter(({ title }) => !title).map(({ type }) => type);
    if (untitled.length + missing.length === 0) {
      onSave(rows);
      return true;
    }
    // Marks go by type, so one untitled custom line marks all custom lines, and each field then
    // shows the mark just where it is empty. If titles and required values are both missing, the
    // alert speaks of the titles first.
    setMarked([...untitled, ...missing]);
    if (untitled.length > 0) alert('Missing field title', 'Enter titles for all your fields');
    else alert('Missing required fields', 'Please fill out all required fields');
    return false;
  };
  // Contents are compared, not identity, so typing a change and then undoing it by hand counts as
  // unchanged.
  const isChanged = editable && !deepEqual(rows, fields);
  // True without saving when nothing was changed and no mandatory value is missing; otherwise the
  // outcome of save decides. An untouched mandatory section with an empty required email therefore
  // runs save, which marks the line, alerts and answers false.
  const latest = useUpdatedRef(() => (!isChanged && !(isMandatory && missing.length > 0)) || save());
  // The form registers anew when isChanged flips, not at each keystroke. Calling through the ref
  // lets the registered finish see the latest rows all the same, and the remover that addForm
  // returns serves as the cleanup.
  useEffect(() => addForm({ isChanged, finish: () => latest.current() }), [addForm, isChanged, latest]);

  if (!editable) return <PrintedFields fields={fields} largeScreenLayout={largeScreenLayout} />;
  return (
    <View>
      <DraggableRows
        items={rows}
        onReorder={setRows}
        handleLabel={({ title }) => t('invoices:move_field', { title })}
        renderItem={(row) => (
          <EditableField
            field={row}
            editable={!nonEditableFields.includes(row.type)}
            error={marked.includes(row.type)}
            largeScreenLayout={largeScreenLayout}
            onChange={change}
            onDelete={remove}
          />
        )}
      />
      <View style={[AppTheme.rowBetween, styles.buttons]}>
        <ButtonSmall lightStyle svgId={SvgIds.plus} label={t('common:add_field')} onPress={add} />
        <ButtonSmall label={t('common:save')} onPress={save} />
      </View>
    </View>
  );
}

function PrintedFields({ fields, largeScreenLayout }: Pick<EditableFieldsProps, 'fields' | 'largeScreenLayout'>) {
  const printed = getPrintedFields(fields);
  // Returning nothing avoids the padding of an empty block.
  if (printed.length === 0) return null;
  return (
    <View style={styles.printed}>
      {printed.map(({ id, title, value }) => (
        <View key={id} style={styles.line}>
          <Text style={[AppTheme.textMeta, largeScreenLayout ? styles.wideTitle : styles.title]}>{title}</Text>
          <Text numberOfLines={1} style={[AppTheme.subtitle, AppTheme.flex]}>
            {value}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { marginTop: spacing('lg') },
  printed: { gap: spacing('xs'), paddingTop: spacing('xs') },
  line: { flexDirection: 'row', gap: spacing('lg') },
  title: { width: 112 },
  wideTitle: { width: 160 },
});
