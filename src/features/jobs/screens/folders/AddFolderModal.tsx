import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { SavingLock } from '@/components/inputs/SavingLock';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { PrivacyLevels } from '@/domain/constants';
import type { FileFolder } from '@/domain/records/file';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin } from '@/store/selectors';
import { getPrivacyIcon } from '../../files/privacy';
import { saveFolder } from '../../operations/folders';

interface AddFolderModalProps extends DialogFrame {
  /** Without one a new folder is made. */
  folder?: FileFolder;
}

export const AddFolderModal = withFreshStart((props: AddFolderModalProps) => (
  <AppCenterModal
    visible={props.visible}
    onRequestClose={props.onRequestClose}
    tapToDismiss
    containerStyle={styles.box}
  >
    <FolderForm {...props} />
  </AppCenterModal>
));

function FolderForm({ folder, ...dialog }: AddFolderModalProps) {
  const { pin } = useAppSelector(getCompany);
  const admin = useAppSelector(isAdmin);
  // One id for the form's life: a second try after a lost answer makes no second folder.
  const [{ id, isNew, opened }] = useState(() => ({
    id: folder?.id ?? generateUid(),
    isNew: !folder,
    opened: { name: folder?.name ?? '', privacy: folder?.privacy ?? PrivacyLevels.PUBLIC },
  }));
  const [name, setName] = useState(opened.name);
  const [privacy, setPrivacy] = useState(opened.privacy);
  const { busy: saving, write } = useFormWrite(dialog);

  const save = async () => {
    const fields = { name, privacy };
    if (!(await write(() => saveFolder(pin, id, fields, isNew ? null : opened)))) return;
    void trackAmplitude(AmplitudeEvents.add_folder);
  };

  return (
    <View style={styles.form}>
      <Text id={useDialogTitleId()} role="heading" style={AppTheme.titleLarge}>
        {t('common:new_folder')}
      </Text>
      <ModalTextInput
        autoFocus
        autoCapitalize="sentences"
        placeholder={t('common:folder_name')}
        value={name}
        onChangeText={setName}
      />
      {admin && (
        <SavingLock style={styles.privacy}>
          <Text style={[AppTheme.textMeta, styles.line]}>{t('privacy:folder_description')}</Text>
          {[PrivacyLevels.ADMIN, PrivacyLevels.PUBLIC].map((level) => (
            <ButtonSmall
              key={level}
              svgId={getPrivacyIcon(level)}
              label={t(`privacy:${level}`)}
              lightStyle={level !== privacy}
              aria-pressed={level === privacy}
              onPress={() => setPrivacy(level)}
              {...leavesFocus}
            />
          ))}
        </SavingLock>
      )}
      <ConfirmCancelButtons
        onCancel={dialog.onRequestClose}
        onConfirm={save}
        confirmTitle={t('common:create')}
        loading={saving}
      />
    </View>
  );
}

/** In the browser a click leaves the focus in the name, where Enter creates the folder. */
const leavesFocus: object = { onMouseDown: (event: { preventDefault: () => void }) => event.preventDefault() };

const styles = StyleSheet.create({
  box: { maxWidth: 500 },
  form: { gap: spacing('lg'), padding: spacing('lg') },
  privacy: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm') },
  line: { width: '100%' },
});
