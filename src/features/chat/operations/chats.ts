import { getDoc } from 'firebase/firestore';
import type { Chat } from '@/domain/records/chat';
import { extractError } from '@/domain/utils/errors';
import { saveDocument } from '@/services/server/saveDocument';
import { saveOnline } from '@/services/server/saveOnline';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { getChatRef } from '../references';
import { withdrawMessage } from './changes';
import { transact } from '@/services/server/transact';

export async function getChat(pin: string, chatId: string): Promise<Chat | undefined> {
  return (await withTimeLimit(getDoc(getChatRef(pin, chatId)))).data();
}

/** Changes a chat as it was `opened`. What others changed since then stays. */
export function updateChat(opened: Chat, fields: Partial<Pick<Chat, 'name' | 'users'>>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const { id: chatId, lastMessage } = opened;
    dispatch({ type: ActionTypes.UPDATE_CHAT_REQUEST, chatId });
    try {
      // The first message may still be on its way, and finds the chat then.
      const mayBeNew = lastMessage === undefined;
      await saveDocument(getChatRef(pin, chatId), { ...opened, ...fields }, opened, { lists, mayBeNew });
      dispatch(forCompany(pin, { type: ActionTypes.UPDATE_CHAT_SUCCESS, chatId }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.UPDATE_CHAT_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

const lists = { users: 'ids' };

/** For all its members. The server removes the messages, and then the chat, which guards them until then. */
export function deleteChat(chat: Chat): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const pending = getState().chatMessaging.pendingMessages.get(chat.id) ?? [];
    const reference = getChatRef(pin, chat.id);
    dispatch({ type: ActionTypes.DELETE_CHAT_REQUEST, chat });
    try {
      // The list also shows chats whose first message has failed, and what is not there cannot be changed.
      await saveOnline(() =>
        transact(async (transaction) => {
          if ((await transaction.get(reference)).exists()) transaction.update(reference, { users: [] });
        }),
      );
      for (const { id } of pending) withdrawMessage(id);
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_CHAT_SUCCESS, chat }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.DELETE_CHAT_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}
