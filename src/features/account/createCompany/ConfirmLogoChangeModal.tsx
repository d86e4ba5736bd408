import { Image, StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { useLastValue } from '@/components/hooks/hooks';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { UploadTask } from '@/components/media/UploadTask';
import type { RunningUpload } from '@/components/media/uploadProgress';
import { t } from '@/i18n';
import type { PickedMedia } from '@/services/files/mediaTypes';

interface ConfirmLogoChangeProps {
  /** Given while something is being sent. */
  tasks?: readonly RunningUpload[];
  /** The preview's side. */
  size: number;
  onCancel: () => void;
  onConfirm: (picked: PickedMedia) => void;
}

/** Shows a picked logo until it is confirmed or dropped. */
export function ConfirmLogoChangeModal({ picked, ...props }: ConfirmLogoChangeProps & { picked?: PickedMedia }) {
  // It stays to be seen while the dialog fades.
  const last = useLastValue(picked);
  return (
    <AppCenterModal
      visible={picked !== undefined}
      tapToDismiss={false}
      onRequestClose={props.onCancel}
      containerStyle={styles.box}
    >
      {last && <ConfirmLogoChange picked={last} {...props} />}
    </AppCenterModal>
  );
}

function ConfirmLogoChange(props: ConfirmLogoChangeProps & { picked: PickedMedia }) {
  const { picked, tasks, size, onCancel, onConfirm } = props;
  return (
    <View style={styles.content}>
      <View style={[AppTheme.row, styles.question]}>
        <View style={[styles.preview, { width: size, height: size, borderRadius: size * 0.2 }]}>
          <Image source={{ uri: picked.uri }} accessibilityIgnoresInvertColors style={styles.picture} />
          {tasks && (
            <View style={[StyleSheet.absoluteFill, AppTheme.alignCenter, styles.cover]}>
              <UploadTask tasks={tasks} size={size - 15} width={5} padding={0} hideProgressText />
            </View>
          )}
        </View>
        <View style={styles.texts}>
          <Text id={useDialogTitleId()} role="heading" style={AppTheme.titleMedium}>
            {t('company:logo')}
          </Text>
          <Text>{t('company:change_logo_message')}</Text>
        </View>
      </View>
      <ConfirmCancelButtons onCancel={onCancel} onConfirm={() => onConfirm(picked)} loading={tasks !== undefined} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { width: 'auto' },
  content: { gap: spacing('lg'), padding: spacing('xl') },
  question: { gap: spacing('lg') },
  texts: { flexShrink: 1, gap: spacing('xs') },
  preview: { overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
  cover: { backgroundColor: 'rgba(0, 0, 0, 0.3)' },
});
