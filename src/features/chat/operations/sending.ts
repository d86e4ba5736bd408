import { getDocFromServer } from 'firebase/firestore';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { extractError } from '@/domain/utils/errors';
import { beforeSignOut } from '@/features/account';
import { authentication } from '@/services/firebase/auth';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { mayWrite } from '@/services/server/writeLock';
import type { SentMessage } from '@/store/actions/chat';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { showSentMessage } from '../listeners/messageFeed';
import { withoutMarks } from '../messages';
import { dropMedia, hasLocalMedia, keepMedia, reopenMedia, uploadMedia } from '../offline/localMedia';
import { awaitConnection, deliver, inOrder, outbox, type Sending } from '../offline/outbox';
import { getMessageRef } from '../references';
import { getReplies } from './replies';

/** "dropped": deleted by its sender, left behind by a sign-out, or on its way already. */
export type SendOutcome = 'sent' | 'failed' | 'uploadFailed' | 'dropped' | 'readOnly';

/** Sends a new message, or a failed one again. It shows at once, and waits for a connection as long as it takes. */
export function addMessage(given: SentMessage, chat: Chat, companyPin?: string): AppThunk<Promise<SendOutcome>> {
  return async (dispatch, getState) => {
    if (!mayWrite()) return 'readOnly';
    if (outbox.get(given.id)) return 'dropped';
    const pin = companyPin ?? getCompany(getState()).pin;
    const message = withoutMarks(given);
    const sending = outbox.add(pin, chat, message, Boolean(given.pending));
    dispatch(showPending(sending));
    return dispatch(send(sending, given.pending ? reopenMedia : keepMedia));
  };
}

/** Goes on with what an earlier run of the app had not finished. What failed waits for its sender. */
export function resumePendingMessages(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    // The stored company is back before the sign-in is, and a message is bound to its account.
    await authentication().authStateReady();
    const { pin } = getCompany(getState());
    const { pendingMessages, chatHistoryData } = getState().chatMessaging;
    const kept = [...pendingMessages.values()].flat().sort((a, b) => a.createdAt - b.createdAt);
    beforeSignOut(dropAllMedia);
    void dropMedia((id) => !outbox.get(id) && !kept.some((message) => message.id === id));
    await Promise.all(
      kept.map(async (message) => {
        const { chatId, users = [] } = message;
        const chat = chatHistoryData.find(({ id }) => id === chatId) ?? { id: chatId, users };
        if (!message.isFailed) return dispatch(addMessage(message, chat));
        if (!hasLocalMedia(message)) return undefined;
        return dispatch(forCompany(pin, { type: ActionTypes.MESSAGE_UPDATED, message: await reopenMedia(message) }));
      }),
    );
  };
}

/** Lets go of the pending messages that the server has and marks the others as failed, unless they are on their way. */
export function syncPendingMessages(chatId: string, pending: readonly SentMessage[]): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const isAtRest = ({ id }: ChatMessage) => !outbox.get(id);
    try {
      const reads = pending.filter(isAtRest).map(({ id }) => getDocFromServer(getMessageRef(pin, chatId, id)));
      const stored = new Map((await withTimeLimit(Promise.all(reads))).map((answer) => [answer.id, answer.data()]));
      // Meanwhile one may have been edited or sent again.
      const messages = (getState().chatMessaging.pendingMessages.get(chatId) ?? [])
        .filter((message) => stored.has(message.id) && isAtRest(message))
        .map((message): SentMessage => stored.get(message.id) ?? { ...message, pending: true, isFailed: true });
      if (messages.length > 0) dispatch(forCompany(pin, { type: ActionTypes.MESSAGES_SYNCED, chatId, messages }));
    } catch {
      // They stay as they are until the next check.
    }
  };
}

const dropAllMedia = () => dropMedia(() => true);

function send(sending: Sending, openMedia: typeof keepMedia): AppThunk<Promise<SendOutcome>> {
  return async (dispatch) => {
    const { id } = sending.message;
    const hadFiles = hasLocalMedia(sending.message);
    try {
      if (hadFiles) {
        sending.message = await openMedia(sending.message);
        dispatch(showPending(sending));
        if (!(await awaitConnection(sending))) return 'dropped';
        sending.message = await uploadMedia(sending.message);
        dispatch(showPending(sending));
      }
      return await inOrder(sending, () => dispatch(write(sending)));
    } catch (error) {
      if (sending.isWithdrawn) return 'dropped';
      const message = { ...sending.message, pending: true, isFailed: true } as const;
      const failureError = extractError(error);
      dispatch(forCompany(sending.pin, { type: ActionTypes.ADD_MESSAGE_FAILURE, message, failureError }));
      return hasLocalMedia(message) ? 'uploadFailed' : 'failed';
    } finally {
      outbox.remove(id);
      if (hadFiles && !hasLocalMedia(sending.message)) void dropMedia((other) => other === id);
    }
  };
}

function write(sending: Sending): AppThunk<Promise<SendOutcome>> {
  return async (dispatch, getState) => {
    const replies = getReplies(getState(), sending.chat);
    const written = await deliver(sending);
    if (!written) return 'dropped';
    const { pin, message } = sending;
    const repliesBefore = written.hasChanged ? replies : undefined;
    showSentMessage(pin, message);
    dispatch(forCompany(pin, { type: ActionTypes.ADD_MESSAGE_SUCCESS, message, chat: written.chat, repliesBefore }));
    return 'sent';
  };
}

function showPending({ pin, chat, message, isWithdrawn }: Sending): AppThunk {
  return (dispatch) => {
    if (isWithdrawn) return;
    dispatch(forCompany(pin, { type: ActionTypes.ADD_MESSAGE_REQUEST, message: { ...message, pending: true }, chat }));
  };
}
