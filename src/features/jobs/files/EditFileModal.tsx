import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useIsOpen } from '@/components/dialogs/withFreshStart';
import { useToast } from '@/components/feedback/toast';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { isValidFileName } from '@/domain/files/files';
import type { FileRecord } from '@/domain/records/file';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors/getters';
import { editFile } from '../operations/files';

/** A file that is not uploaded yet has no record: its list renames it. */
export type RenamePendingFile = (id: string, name: string) => void;

interface EditFileModalProps {
  visible: boolean;
  file?: FileRecord;
  onRequestClose: () => void;
  renamePendingFile?: RenamePendingFile;
}

/** Renames a file. */
export const EditFileModal = (props: EditFileModalProps) => (
  <AppCenterModal
    visible={props.visible}
    onRequestClose={props.onRequestClose}
    tapToDismiss
    containerStyle={styles.box}
  >
    <EditFile key={props.file?.id} {...props} />
  </AppCenterModal>
);

function EditFile({ visible, file, onRequestClose, renamePendingFile }: EditFileModalProps) {
  const alert = useAlert();
  const toast = useToast();
  const isOpen = useIsOpen(visible);
  const { pin } = useAppSelector(getCompany);
  const [name, setName] = useState(file?.name ?? '');
  const [saving, setSaving] = useState(false);

  const save = async () => {
    if (!isValidFileName(name)) {
      const reason = name ? t('storage:file_name_cannot_contain_symbols') : t('storage:enter_a_file_name');
      return alert(t('common:invalid_name'), reason);
    }
    setSaving(true);
    try {
      if (!pin || !file) throw new Error('missing_data');
      if (!file.created && renamePendingFile) renamePendingFile(file.id, name);
      else await editFile(pin, file.id, { name });
      if (isOpen()) onRequestClose();
    } catch {
      toast.show(t('errors:server'));
    }
    setSaving(false);
  };

  return (
    <View style={styles.form}>
      <Text id={useDialogTitleId()} role="heading" style={AppTheme.titleLarge}>
        {t('common:edit_file')}
      </Text>
      <ModalTextInput autoFocus selectTextOnFocus placeholder="Name" value={name} onChangeText={setName} />
      <ConfirmCancelButtons onCancel={onRequestClose} onConfirm={save} loading={saving} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { maxWidth: 500 },
  form: { gap: spacing('lg'), padding: spacing('lg') },
});
