import { useEffect, useRef, useState } from 'react';
import { AppAlert } from '@/components/dialogs/AppAlert';
import { OptionsModal, type OptionsModalOption } from '@/components/pickers/OptionsModal';
import { t } from '@/i18n';
import type { ShownMessage } from '../conversation/chatComponentProps';
import { EmojiModal } from '../emoji/EmojiModal';
import { ChatReactionOption } from './ChatReactionOption';
import { type MessageOption, messageOptions } from './messageOptions';
import { MessageReactionModal } from './MessageReactionModal';

interface ChatMessagingOptionsModalProps {
  selectedMessage: ShownMessage | null;
  visible: boolean;
  activeUser: { id: string };
  onRequestClose: () => void;
  onMessagingOptionPressed: (message: ShownMessage, option: MessageOption) => void;
  /** The owner closes the options. */
  onReaction: (emoji: string, message: ShownMessage) => void;
}

/** The options begin to close before the picker opens. */
const PICKER_DELAY = 100;

/** The options of one message, and the dialogs that they lead to. */
export function ChatMessagingOptionsModal(props: ChatMessagingOptionsModalProps) {
  const { selectedMessage, visible, activeUser, onRequestClose, onMessagingOptionPressed, onReaction } = props;
  // The rows stay as they are while they close.
  const [listed, setListed] = useState(selectedMessage);
  if (visible && listed !== selectedMessage) setListed(selectedMessage);

  const [dialog, setDialog] = useState<'emoji' | 'reactions' | 'delete'>();
  const closeDialog = () => setDialog(undefined);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const report = (option: MessageOption) => selectedMessage && onMessagingOptionPressed(selectedMessage, option);
  const choose = (option: MessageOption) => {
    if (option === 'delete') return setDialog('delete');
    if (option === 'listReactions') setDialog('reactions');
    report(option);
  };
  const react = (emoji: string) => {
    closeDialog();
    if (selectedMessage) onReaction(emoji, selectedMessage);
  };
  const openEmojiSelect = () => {
    onRequestClose();
    timer.current = setTimeout(() => setDialog('emoji'), PICKER_DELAY);
  };

  const options: OptionsModalOption[] = [
    {
      value: 'reaction',
      customRenderer: () => <ChatReactionOption onEmojiSelect={react} openEmojiSelect={openEmojiSelect} />,
    },
    ...(listed ? messageOptions(listed, activeUser.id) : []).map(({ value, text, icon }) => ({
      value,
      text,
      icon,
      destructive: value === 'delete',
      onPress: () => choose(value),
    })),
  ];

  return (
    <>
      <OptionsModal visible={visible} onRequestClose={onRequestClose} options={options} />
      <EmojiModal visible={dialog === 'emoji'} onSelect={react} onRequestClose={closeDialog} />
      <MessageReactionModal
        visible={dialog === 'reactions'}
        reactions={selectedMessage?.reactions}
        onRequestClose={closeDialog}
      />
      <AppAlert
        visible={dialog === 'delete'}
        title={t('chatMessaging:delete_message_title')}
        message={t('chatMessaging:delete_message_msg')}
        buttons={[
          { text: t('common:yes'), style: 'destructive', onPress: () => report('delete') },
          { text: t('common:no') },
        ]}
        onRequestClose={closeDialog}
      />
    </>
  );
}
