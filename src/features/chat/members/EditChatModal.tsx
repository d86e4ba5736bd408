import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { useOpened } from '@/components/dialogs/useOpened';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { Chat } from '@/domain/records/chat';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { updateChat } from '../operations/chats';

interface EditChatModalProps {
  visible: boolean;
  chat: Chat | undefined;
  onClose: () => void;
}

/** Renames a chat. Without a name it goes by its members or its task again. */
export const EditChatModal = withFreshStart(({ visible, chat, onClose }: EditChatModalProps) => {
  const dispatch = useAppDispatch();
  const { busy, write } = useFormWrite({ visible, onRequestClose: onClose });
  const opened = useOpened(chat ?? null);
  const [name, setName] = useState(chat?.name ?? '');

  const confirm = () => {
    const failure = { toast: t('common:network_error_toast') };
    if (opened) void write(() => dispatch(updateChat(opened, { name: name.trim() })), { failure });
  };
  return (
    <AppCenterModal
      tapToDismiss
      visible={visible}
      onRequestClose={onClose}
      headerComponent={() => <ModalTitleHeader title={t('chatMessaging:rename_chat')} onRequestClose={onClose} />}
    >
      <View style={styles.form}>
        <ModalTextInput
          autoFocus
          value={name}
          placeholder={t('common:chat_name')}
          onChangeText={setName}
          onSubmitEditing={confirm}
        />
        <ConfirmCancelButtons onCancel={onClose} onConfirm={confirm} loading={busy} />
      </View>
    </AppCenterModal>
  );
});

const styles = StyleSheet.create({ form: { gap: spacing('lg'), padding: HORIZONTAL_PADDING } });
