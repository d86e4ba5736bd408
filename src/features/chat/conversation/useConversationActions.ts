import { useMemo } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { callNumber, openLink } from '../message/links';
import type { MessageActions } from '../message/messageActions';
import type { ChatComponentProps } from './chatComponentProps';

/** The screen's callbacks behind functions that never change. */
export function useConversationActions(props: ChatComponentProps, onAddReaction: MessageActions['onAddReaction']) {
  const latest = useUpdatedRef({ ...props, onAddReaction, alert: useAlert() });
  return useMemo<MessageActions & Pick<ChatComponentProps, 'handlePickMedia'>>(
    () => ({
      handleSend: (...message) => latest.current.onSend(...message),
      handlePickMedia: () => latest.current.handlePickMedia(),
      onMessageLongPress: (message) => latest.current.onMessageLongPress(message),
      onReaction: (emoji, message) => latest.current.onReaction(emoji, message),
      onAddReaction: (message) => latest.current.onAddReaction(message),
      handleUrlPress: (link) => openLink(link, latest.current.alert, latest.current.onRequestClose),
      handlePhonePress: (number) => void callNumber(number, latest.current.alert),
    }),
    [latest],
  );
}
