import { useLayoutEffect, useMemo, useRef } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { callNumber, openLink } from '../message/links';
import type { MessageActions } from '../message/messageActions';
import type { ChatComponentProps } from './chatComponentProps';

/** The screen's callbacks behind functions that never change. */
export function useConversationActions(props: ChatComponentProps, onAddReaction: MessageActions['onAddReaction']) {
  const current = { ...props, onAddReaction, alert: useAlert() };
  const latest = useRef(current);
  // Before the composer's effects, which send what was written while the chat loaded.
  useLayoutEffect(() => {
    latest.current = current;
  });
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
