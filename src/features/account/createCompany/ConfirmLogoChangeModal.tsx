import type { UploadTask as Upload } from 'firebase/storage';
import { useEffect, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, useIsOpen, withFreshStart } from '@/components/dialogs/withFreshStart';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { UploadTask } from '@/components/media/UploadTask';
import { t } from '@/i18n';
import { uploadFileWithProgress } from '@/services/files/fileStorage';
import type { PickedMedia } from '@/services/files/mediaTypes';
import { withTimeLimit } from '@/services/server/withTimeLimit';

interface ConfirmLogoChangeProps extends DialogFrame {
  companyPin: string;
  picked: PickedMedia;
  /** The preview's side. */
  size: number;
  /** Called with the address of the stored logo. */
  onUploaded: (address: string) => void;
}

/** Shows a picked logo until it is uploaded or dropped. */
export const ConfirmLogoChangeModal = withFreshStart(ConfirmLogoChange);

function ConfirmLogoChange({ companyPin, picked, size, onUploaded, ...dialog }: ConfirmLogoChangeProps) {
  const isOpen = useIsOpen(dialog.visible);
  const { busy, write } = useFormWrite(dialog);
  const [uploads, setUploads] = useState<Upload[]>([]);
  // Whoever closes the dialog or tries again has given up what still runs.
  useEffect(() => () => void uploads[0]?.cancel(), [uploads, dialog.visible]);

  const upload = async () => {
    const file = { folder: 'CompanyLogos', path: picked.uri, metadata: { companyPin } };
    const follow = (started: Upload) => (isOpen() ? setUploads([started]) : started.cancel());
    const { downloadUrl } = await withTimeLimit(uploadFileWithProgress(file, follow));
    if (isOpen()) onUploaded(downloadUrl);
  };
  const explain = () =>
    isOpen() ? { title: t('errors:file_upload_title'), message: t('errors:file_upload_message') } : undefined;

  return (
    <AppCenterModal {...dialog} tapToDismiss={false} containerStyle={styles.box}>
      <View style={styles.content}>
        <View style={[AppTheme.row, styles.question]}>
          <View style={[styles.preview, { width: size, height: size, borderRadius: size * 0.2 }]}>
            <Image source={{ uri: picked.uri }} accessibilityIgnoresInvertColors style={styles.picture} />
            {busy && (
              <View style={[StyleSheet.absoluteFill, AppTheme.alignCenter, styles.cover]}>
                <UploadTask tasks={uploads} size={size - 15} width={5} padding={0} hideProgressText />
              </View>
            )}
          </View>
          <Question />
        </View>
        <ConfirmCancelButtons
          onCancel={dialog.onRequestClose}
          onConfirm={() => write(upload, { failure: explain })}
          loading={busy}
        />
      </View>
    </AppCenterModal>
  );
}

const Question = () => (
  <View style={styles.texts}>
    <Text id={useDialogTitleId()} role="heading" style={AppTheme.titleMedium}>
      {t('company:logo')}
    </Text>
    <Text>{t('company:change_logo_message')}</Text>
  </View>
);

const styles = StyleSheet.create({
  box: { width: 'auto' },
  content: { gap: spacing('lg'), padding: spacing('xl') },
  question: { gap: spacing('lg') },
  texts: { flexShrink: 1, gap: spacing('xs') },
  preview: { overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
  cover: { backgroundColor: 'rgba(0, 0, 0, 0.3)' },
});
