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
import { forgetMessage, keepMessage, readKeptMessages } from '../offline/keptMessages';
import { dropMedia, hasLocalMedia, keepMedia, reopenMedia, uploadMedia } from '../offline/localMedia';
import { awaitConnection, deliver, inOrder, outbox, type Sending } from '../offline/outbox';
import { getMessageRef } from '../references';
import { getReplies } from './replies';

/**
 * A message is not lost when it fails: it stays in its chat, marked. "dropped": deleted by its sender, left behind by a
 * sign-out or a change of company, or on its way already.
 */
export type SendOutcome = 'sent' | 'failed' | 'uploadFailed' | 'dropped' | 'readOnly';

/** Sends a new message, or a failed one again. It shows once the device has it, and waits for a connection as long as it takes. */
export function addMessage(given: SentMessage, chat: Chat, companyPin?: string): AppThunk<Promise<SendOutcome>> {
  return async (dispatch, getState) => {
    if (!mayWrite()) return 'readOnly';
    if (outbox.get(given.id)) return 'dropped';
    const pin = companyPin ?? getCompany(getState()).pin;
    const message = withoutMarks(given);
    const sending = outbox.add(pin, chat, message, Boolean(given.pending));
    return dispatch(send(sending, given.pending ? reopenMedia : keepMedia));
  };
}

/** Goes on with what an earlier run of the app had not finished, in any company. What failed waits for its sender. */
export function resumePendingMessages(): AppThunk<Promise<void>> {
  return async (dispatch) => {
    // The stored company is back before the sign-in is, and a message is bound to its account.
    await authentication().authStateReady();
    beforeSignOut(dropAll);
    const kept = await readKeptMessages();
    // A change of company has emptied the lists.
    for (const sending of outbox.all()) dispatch(showPending(sending));
    const sends = kept.map(({ pin, chat, account, message }) =>
      account === authentication().currentUser?.uid
        ? dispatch(addMessage({ ...message, pending: true }, chat, pin))
        : forgetMessage(message.id),
    );
    await Promise.all([...sends, dispatch(reopenFailedMedia())]);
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
    if (messages.length > 0) dispatch(forCompany(pin, { type: ActionTypes.MESSAGES_SYNCED, chatId, messages }));
  };
}

/** Shows the files of failed messages again, and drops those that no message needs. */
function reopenFailedMedia(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const pending = [...getState().chatMessaging.pendingMessages.values()].flat();
    void dropMedia((id) => !outbox.get(id) && !pending.some((message) => message.id === id));
    for (const message of pending.filter((other) => !outbox.get(other.id) && hasLocalMedia(other))) {
      dispatch(forCompany(pin, { type: ActionTypes.MESSAGE_UPDATED, message: await reopenMedia(message) }));
    }
  };
}

async function dropAll(): Promise<void> {
  const kept = await readKeptMessages();
  await Promise.all([dropMedia(() => true), ...kept.map(({ message }) => forgetMessage(message.id))]);
}

function send(sending: Sending, openMedia: typeof keepMedia): AppThunk<Promise<SendOutcome>> {
  return async (dispatch, getState) => {
    const { id } = sending.message;
    const hadFiles = hasLocalMedia(sending.message);
    let isOver = true;
    try {
      if (hadFiles) {
        sending.message = await openMedia(sending.message);
        dispatch(hold(sending));
        if (!(await awaitConnection(sending))) return 'dropped';
        sending.message = await uploadMedia(sending.message);
      }
      dispatch(hold(sending));
      return await inOrder(sending, () => dispatch(write(sending)));
    } catch (error) {
      if (sending.isWithdrawn) return 'dropped';
      // Nobody would see it fail, so it is tried again when a company is next entered.
      isOver = getCompany(getState()).pin === sending.pin;
      if (!isOver) return 'dropped';
      const message = { ...sending.message, pending: true, isFailed: true } as const;
      dispatch({ type: ActionTypes.ADD_MESSAGE_FAILURE, message, failureError: extractError(error) });
      return hasLocalMedia(message) ? 'uploadFailed' : 'failed';
    } finally {
      outbox.remove(id);
      if (isOver) void forgetMessage(id);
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

function hold(sending: Sending): AppThunk {
  return (dispatch) => {
    if (!sending.isWithdrawn) void keepMessage(sending);
    dispatch(showPending(sending));
  };
}

function showPending({ pin, chat, message, isWithdrawn }: Sending): AppThunk {
  return (dispatch) => {
    if (isWithdrawn) return;
    dispatch(forCompany(pin, { type: ActionTypes.ADD_MESSAGE_REQUEST, message: { ...message, pending: true }, chat }));
  };
}
