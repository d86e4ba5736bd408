import { getDocFromServer } from 'firebase/firestore';
import type { Chat, ChatMessage } from '@/domain/records/chat';
import { extractError, isPermissionDenied } from '@/domain/utils/errors';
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
import { forgetMessage, keepMessage, type KeptMessage, readKeptMessages } from '../offline/keptMessages';
import { dropMedia, hasLocalMedia, keepMedia, reopenMedia } from '../offline/localMedia';
import { deliver, deliverMedia, getAccount, inOrder, outbox, type Sending } from '../offline/outbox';
import { getMessageRef } from '../references';
import { getChat } from './chats';
import { getReplies } from './replies';

/**
 * A message is not lost when it fails: it stays in its chat, marked. "dropped": deleted by its sender, on its way already,
 * or waiting on the device for the next sign-in or visit to its company. "closed": its sender is no longer in the chat.
 */
export type SendOutcome = 'sent' | 'failed' | 'uploadFailed' | 'dropped' | 'readOnly' | 'closed';

/** Sends a new message, or a failed one again. It shows once the device has it, and waits for a connection as long as it takes. */
export function addMessage(given: SentMessage, chat: Chat, companyPin?: string): AppThunk<Promise<SendOutcome>> {
  return async (dispatch, getState) => {
    if (!mayWrite()) return 'readOnly';
    if (outbox.get(given.id)) return 'dropped';
    const pin = companyPin ?? getCompany(getState()).pin;
    const kept = { pin, chat, account: getAccount(getState()), message: withoutMarks(given) };
    const sending = outbox.add(kept, Boolean(given.pending));
    return dispatch(send(sending, given.pending ? reopenMedia : keepMedia));
  };
}

/** Goes on with what the user has not got through yet, in any company, and shows again what failed in this one. */
export function resumePendingMessages(): AppThunk<Promise<void>> {
  return async (dispatch) => {
    // The stored company is back before the sign-in is, and a message is bound to its account.
    await authentication().authStateReady();
    const all = await readKeptMessages();
    const own = all.filter(({ account }) => account === authentication().currentUser?.uid);
    const [failed, waiting] = [own.filter(isFailed), own.filter((kept) => !isFailed(kept))];
    // A change of company has emptied the lists.
    for (const kept of [...failed, ...outbox.all()]) dispatch(showPending(kept));
    const sends = waiting.map(({ pin, chat, message }) =>
      dispatch(addMessage({ ...message, pending: true }, chat, pin)),
    );
    await Promise.all([...sends, dispatch(reopenFailedMedia(all))]);
  };
}

/** Lets go of the pending messages that the server has and marks the others as failed, unless they are on their way. */
export function syncPendingMessages(chatId: string, pending: readonly SentMessage[]): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const isAtRest = ({ id }: ChatMessage) => !outbox.get(id);
    const reads = pending.filter(isAtRest).map(({ id }) => getDocFromServer(getMessageRef(pin, chatId, id)));
    const stored = new Map((await withTimeLimit(Promise.all(reads))).map((answer) => [answer.id, answer.data()]));
    // Meanwhile one may have been edited or sent again.
    const messages = (getState().chatMessaging.pendingMessages.get(chatId) ?? [])
      .filter((message) => stored.has(message.id) && isAtRest(message))
      .map((message): SentMessage => stored.get(message.id) ?? { ...message, pending: true, isFailed: true });
    for (const id of stored.keys()) if (stored.get(id)) void forgetMessage(id);
    if (messages.length > 0) dispatch(forCompany(pin, { type: ActionTypes.MESSAGES_SYNCED, chatId, messages }));
  };
}

/** Shows the files of failed messages again, and drops those that no message needs. */
function reopenFailedMedia(kept: readonly KeptMessage[]): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const pending = [...getState().chatMessaging.pendingMessages.values()].flat();
    const needed = new Set([...pending, ...kept.map(({ message }) => message)].map(({ id }) => id));
    void dropMedia((id) => !outbox.get(id) && !needed.has(id));
    for (const message of pending.filter((other) => !outbox.get(other.id) && hasLocalMedia(other))) {
      dispatch(forCompany(pin, { type: ActionTypes.MESSAGE_UPDATED, message: await reopenMedia(message) }));
    }
  };
}

const isFailed = ({ message }: KeptMessage) => message.isFailed === true;

function send(sending: Sending, openMedia: typeof keepMedia): AppThunk<Promise<SendOutcome>> {
  return async (dispatch, getState) => {
    const { id } = sending.message;
    const hadFiles = hasLocalMedia(sending.message);
    try {
      if (hadFiles) {
        sending.message = await openMedia(sending.message);
        dispatch(hold(sending));
        if (!(await deliverMedia(sending))) return 'dropped';
      }
      dispatch(hold(sending));
      return await inOrder(sending, () => dispatch(write(sending)));
    } catch (error) {
      if (sending.isWithdrawn) return 'dropped';
      const message = { ...sending.message, pending: true, isFailed: true } as const;
      void keepMessage({ ...sending, message });
      // In another company it shows when that is next entered.
      if (getCompany(getState()).pin !== sending.pin) return 'dropped';
      dispatch({ type: ActionTypes.ADD_MESSAGE_FAILURE, message, failureError: extractError(error) });
      if (await isClosed(sending)) return 'closed';
      return hasLocalMedia(message) ? 'uploadFailed' : 'failed';
    } finally {
      outbox.remove(id);
      if (hadFiles && !hasLocalMedia(sending.message)) void dropMedia((other) => other === id);
    }
  };
}

const isClosed = ({ pin, chat }: Sending): Promise<boolean> =>
  getChat(pin, chat.id).then(() => false, isPermissionDenied);

function write(sending: Sending): AppThunk<Promise<SendOutcome>> {
  return async (dispatch, getState) => {
    const replies = getReplies(getState(), sending.chat);
    const written = await deliver(sending);
    if (!written) return 'dropped';
    const { chat, message, hasChanged } = written;
    void forgetMessage(message.id);
    showSentMessage(sending.pin, message);
    const outcome = { message, chat, repliesBefore: hasChanged ? replies : undefined };
    dispatch(forCompany(sending.pin, { type: ActionTypes.ADD_MESSAGE_SUCCESS, ...outcome }));
    return 'sent';
  };
}

function hold(sending: Sending): AppThunk {
  return (dispatch) => {
    if (!sending.isWithdrawn) void keepMessage(sending);
    dispatch(showPending(sending));
  };
}

function showPending({ pin, chat, message, isWithdrawn }: KeptMessage & Partial<Sending>): AppThunk {
  return (dispatch) => {
    if (isWithdrawn) return;
    dispatch(forCompany(pin, { type: ActionTypes.ADD_MESSAGE_REQUEST, message: { ...message, pending: true }, chat }));
  };
}
