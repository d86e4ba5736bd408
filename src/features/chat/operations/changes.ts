import type { Chat, ChatMessage } from '@/domain/records/chat';
import { extractError } from '@/domain/utils/errors';
import { serverTime } from '@/services/firebase/serverTime';
import { saveOnline } from '@/services/server/saveOnline';
import type { SentMessage } from '@/store/actions/chat';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { hasReacted, withReaction } from '../messages';
import { forgetMessage, keepMessage } from '../offline/keptMessages';
import { dropMedia } from '../offline/localMedia';
import { getAccount, outbox } from '../offline/outbox';
import { changeMessage, changeText, removeMessage } from './messageWrites';
import { getReplies } from './replies';

/** Stores the text of the given message. One that is still pending is changed on this device. */
export function editMessage(message: ChatMessage, chat: Chat): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const pending = findPending(getState(), message);
    if (!pending) return dispatch(saveEdit(message, chat, (pin) => changeText(pin, message)));
    const edit = { messageData: message.messageData ?? '', isEdited: true };
    const sending = outbox.get(message.id);
    if (sending) sending.message = { ...sending.message, ...edit };
    const { pin } = getCompany(getState());
    void keepMessage(sending ?? { pin, chat, account: getAccount(getState()), message: { ...pending, ...edit } });
    dispatch({ type: ActionTypes.EDIT_MESSAGE_SUCCESS, message: { ...pending, ...edit }, chat });
  };
}

/** Gives the user's reaction, or takes it back when the given message shows it. */
export function toggleReaction(emoji: string, message: ChatMessage, chat: Chat): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    requireSent(getState(), message);
    const userId = getActiveUser(getState()).id ?? '';
    const isChosen = !hasReacted(message, emoji, userId);
    const react = (stored: ChatMessage) => ({
      ...stored,
      reactions: withReaction(stored.reactions, emoji, userId, isChosen),
    });
    return dispatch(saveEdit(message, chat, (pin) => changeMessage(pin, message, react)));
  };
}

export function deleteMessage(message: ChatMessage, chat: Chat): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.DELETE_MESSAGE, message, chat });
    if (findPending(getState(), message)) {
      withdrawMessage(message.id);
      dispatch({ type: ActionTypes.DELETE_MESSAGE_SUCCESS, message, chat });
      return;
    }
    try {
      const replies = getReplies(getState(), chat);
      const written = await saveOnline(() => removeMessage(pin, message, chat));
      const outcome = { message, chat: written.chat, repliesBefore: written.hasChanged ? replies : undefined };
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_MESSAGE_SUCCESS, ...outcome }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_MESSAGE_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

/** Stops a pending message. Should it have reached the server after all, the outbox deletes it there. */
export function withdrawMessage(messageId: string): void {
  const sending = outbox.get(messageId);
  if (sending) sending.isWithdrawn = true;
  void forgetMessage(messageId);
  void dropMedia((id) => id === messageId);
}

export function addAnnouncement(message: ChatMessage, { users }: Chat): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    requireSent(getState(), message);
    const { pin } = getCompany(getState());
    const createdBy = getActiveUser(getState()).id ?? '';
    const announce = (stored: ChatMessage) =>
      stored.isAnnouncement
        ? stored
        : { ...stored, isAnnouncement: true, announcementCreated: serverTime(), createdBy, users };
    dispatch({ type: ActionTypes.ADD_ANNOUNCEMENT, message });
    try {
      const announced = await saveOnline(() => changeMessage(pin, message, announce));
      dispatch(forCompany(pin, { type: ActionTypes.MESSAGE_UPDATED, message: announced }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.ADD_ANNOUNCEMENT_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

export function deleteAnnouncement(message: ChatMessage): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.DELETE_ANNOUNCEMENT, message });
    try {
      const plain = await saveOnline(() => changeMessage(pin, message, unannounced));
      dispatch(forCompany(pin, { type: ActionTypes.MESSAGE_UPDATED, message: plain }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_ANNOUNCEMENT_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

function saveEdit(
  message: ChatMessage,
  chat: Chat,
  write: (pin: string) => Promise<ChatMessage>,
): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.EDIT_MESSAGE, message, chat });
    try {
      const edited = await saveOnline(() => write(pin));
      dispatch(forCompany(pin, { type: ActionTypes.EDIT_MESSAGE_SUCCESS, message: edited, chat }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.EDIT_MESSAGE_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

const unannounced = ({ isAnnouncement: _is, announcementCreated: _at, ...message }: ChatMessage) => message;

/** Asks the store: the copy that a menu was opened with may have been sent since. */
const findPending = ({ chatMessaging }: RootState, { id, chatId }: ChatMessage): SentMessage | undefined =>
  chatMessaging.pendingMessages.get(chatId)?.find((message) => message.id === id);

/** The server lacks a pending message, which must not look as if somebody had deleted it. */
function requireSent(state: RootState, message: ChatMessage): void {
  if (findPending(state, message)) throw new Error('not-sent');
}
