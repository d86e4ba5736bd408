import type { UploadTask as Upload } from 'firebase/storage';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { useDialogTitleId } from '@/components/dialogs/dialogTitle';
import { UploadTask } from '@/components/media/UploadTask';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { t } from '@/i18n';

interface UploadTaskOverlayProps {
  uploadTasks?: readonly Upload[] | null;
  message?: string;
}

/**
 * Covers everything while uploads run, also while they wait on a dead line. It is a window of its own, so it may stand anywhere
 * in a form.
 */
export function UploadTaskOverlay({ uploadTasks, message = t('common:uploading_files') }: UploadTaskOverlayProps) {
  const isSending = useIsSending(uploadTasks ?? none);
  if (!uploadTasks?.length) return null;
  return (
    <AppCenterModal visible containerStyle={styles.box}>
      <View style={styles.content}>
        <UploadTask tasks={uploadTasks} size={100} textStyle={AppTheme.subtitleLarge} />
        <Message text={message} />
        {/* After that their records are stored. */}
        {isSending && <ConfirmCancelButtons onCancel={() => uploadTasks.forEach((task) => task.cancel())} />}
      </View>
    </AppCenterModal>
  );
}

const none: readonly Upload[] = [];

/** A line can break off between the last byte and the server's answer. */
function useIsSending(tasks: readonly Upload[]): boolean {
  const [arrived, setArrived] = useState<ReadonlySet<Upload>>(new Set());
  useEffect(() => {
    const stops = tasks.map((task) =>
      task.on('state_changed', null, null, () => setArrived((current) => new Set(current).add(task))),
    );
    return () => stops.forEach((stop) => stop());
  }, [tasks]);
  return tasks.some((task) => !arrived.has(task));
}

const Message = ({ text }: { text: string }) => (
  <Text id={useDialogTitleId()} style={[AppTheme.subtitleMedium, AppTheme.centerText]}>
    {text}
  </Text>
);

const styles = StyleSheet.create({
  box: { maxWidth: 300 },
  content: { alignItems: 'center', gap: spacing('sm'), padding: spacing('xl') },
});
