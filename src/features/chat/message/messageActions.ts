import type { OnSend, ShownMessage } from '../conversation/chatComponentProps';

/** What a bubble can ask for. The record keeps its identity, so that bubbles render for their message alone. */
export interface MessageActions {
  handleSend: OnSend;
  onMessageLongPress: (message: ShownMessage) => void;
  onReaction: (emoji: string, message: ShownMessage) => void;
  /** Opens the emoji picker, which is one for all bubbles. */
  onAddReaction: (message: ShownMessage) => void;
  handleUrlPress: (link: string) => void;
  handlePhonePress: (number: string) => void;
}
