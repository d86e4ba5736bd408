import { memo } from 'react';
import { SvgIds } from '@/components/icons/Icon';
import { RoundButton } from './RoundButton';
import type { ChatSendButtonProps } from './sendButtonProps';

/** In the browser it only sends texts. */
export const ChatSendButton = memo(function ChatSendButton({ hasText, onSend }: ChatSendButtonProps) {
  return <RoundButton icon={SvgIds.send} onPress={() => hasText && onSend()} />;
});
