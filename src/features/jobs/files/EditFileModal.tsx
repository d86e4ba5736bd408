import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useOpened } from '@/components/dialogs/useOpened';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { isValidFileName } from '@/domain/files/files';
import type { FileRecord } from '@/domain/records/file';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors/getters';
import { renameFile } from '../operations/files';

/** A file that is not uploaded yet has no record: its list renames it. */
export type RenamePendingFile = (id: string, name: string) => void;

interface EditFileModalProps extends DialogFrame {
  file: FileRecord;
  renamePendingFile?: RenamePendingFile;
}

/** Renames a file. */
export const EditFileModal = withFreshStart((props: EditFileModalProps) => (
  <AppCenterModal
    visible={props.visible}
    onRequestClose={props.onRequestClose}
    tapToDismiss
    containerStyle={styles.box}
  >
    <EditFile {...props} />
  </AppCenterModal>
));

function EditFile({ file: stored, renamePendingFile, ...dialog }: EditFileModalProps) {
  const alert = useAlert();
  const { pin } = useAppSelector(getCompany);
  const file = useOpened(stored);
  const [name, setName] = useState(file.name);
  const { busy, write } = useFormWrite(dialog);

  const save = async () => {
    if (!isValidFileName(name)) {
      const reason = name ? t('storage:file_name_cannot_contain_symbols') : t('storage:enter_a_file_name');
      return alert(t('common:invalid_name'), reason);
    }
    const rename = async () => {
      if (!file.created && renamePendingFile) renamePendingFile(file.id, name);
      else await renameFile(pin, file, name);
    };
    await write(rename, { failure: { toast: t('errors:server') } });
  };

  return (
    <View style={styles.form}>
      <Text id={useDialogTitleId()} role="heading" style={AppTheme.titleLarge}>
        {t('common:edit_file')}
      </Text>
      <ModalTextInput autoFocus selectTextOnFocus placeholder="Name" value={name} onChangeText={setName} />
      <ConfirmCancelButtons onCancel={dialog.onRequestClose} onConfirm={save} loading={busy} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { maxWidth: 500 },
  form: { gap: spacing('lg'), padding: spacing('lg') },
});
