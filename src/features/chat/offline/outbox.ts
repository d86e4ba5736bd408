import { MINUTE_MS } from '@/domain/dates/dates';
import { pause } from '@/domain/utils/pause';
import { createQueue } from '@/domain/utils/queue';
import { authentication } from '@/services/firebase/auth';
import { isConnected } from '@/services/firebase/database';
import { serverTime } from '@/services/firebase/serverTime';
import { isLineLost } from '@/services/files/fileStorage';
import { isRefusal } from '@/services/server/transact';
import type { RootState } from '@/store/rootReducer';
import { getActiveUser } from '@/store/selectors/getters';
import { appendMessage, changeText, removeMessage, storeMessage, type Written } from '../operations/messageWrites';
import type { KeptMessage } from './keptMessages';
import { uploadMedia } from './localMedia';

// The messages on their way. Nothing is left to the SDK's own queue, from which a write cannot be taken back.

export interface Sending extends KeptMessage {
  /** Its sender has deleted it. */
  isWithdrawn: boolean;
  /** A write has left this device, so the server may have it. */
  wasTried: boolean;
  /** A later message of its sender has overtaken its upload, and it goes in before that one. */
  latest?: number;
}

const CONNECTION_CHECK = 250;
const RETRY_DELAY = 1000;

const sendings = new Map<string, Sending>();
const queue = createQueue();

export const outbox = {
  get: (messageId: string) => sendings.get(messageId),
  all: () => [...sendings.values()],
  add(kept: KeptMessage, wasTried: boolean): Sending {
    const { message } = kept;
    const sending = { ...kept, wasTried, isWithdrawn: false };
    sendings.set(message.id, sending);
    return sending;
  },
  remove: (messageId: string) => void sendings.delete(messageId),
};

/** The user's own. Right after a start only the store knows it: the sign-in is not restored yet. */
export const getAccount = (state: RootState): string | undefined =>
  authentication().currentUser?.uid ?? getActiveUser(state).id ?? undefined;

/** Waits without a time limit. False when nothing is left to do by then. */
async function awaitConnection(sending: Sending): Promise<boolean> {
  await authentication().authStateReady();
  while (isDue(sending) && !(await isConnected())) await pause(CONNECTION_CHECK);
  return isDue(sending);
}

/** Uploads the files of a message, however often the line is lost. False when nothing is left to do by then. */
export async function deliverMedia(sending: Sending): Promise<boolean> {
  while (await awaitConnection(sending)) {
    try {
      await uploadMedia(sending);
      return true;
    } catch (error) {
      if (!isLineLost(error) && (await isConnected()) && isDue(sending)) throw error;
      await pause(RETRY_DELAY);
    }
  }
  return false;
}

/** The messages of one chat are written one after the other, so that they arrive in order. */
export const inOrder = <Result>({ pin, chat }: Sending, work: () => Promise<Result>): Promise<Result> =>
  queue(`${pin}/${chat.id}`, work);

/**
 * Tries until the server has the message as its sender last wanted it. Nothing comes back for one that was withdrawn or
 * whose sender has signed out; it fails only when the server refuses.
 */
export async function deliver(sending: Sending): Promise<Written | undefined> {
  const { pin, chat } = sending;
  while (await awaitConnection(sending)) {
    const { message, isWithdrawn, wasTried } = sending;
    sending.wasTried = true;
    try {
      if (isWithdrawn) return void (await removeMessage(pin, message, chat));
      const timed = { ...message, createdAt: findPlace(sending) };
      const isNewest = !wasTried && !sending.latest;
      const written = (isNewest && (await appendMessage(pin, timed, chat))) || (await storeMessage(pin, timed, chat));
      if (!written.hasChanged && message.isEdited) written.message = await changeText(pin, message);
      if (sending.message === message && !sending.isWithdrawn) return written;
    } catch (error) {
      if (isRefusal(error) && isDue(sending)) throw error;
      await pause(RETRY_DELAY);
    }
  }
  return undefined;
}

/** Whoever reads on sees no message that comes in long before the newest. */
const LONGEST_UPLOAD = 2 * MINUTE_MS;

/**
 * Others see a message from now on, whenever it was written and whatever this device's clock says. Those that its sender wrote
 * before it, and that soon have uploaded their files, get a place before it.
 */
function findPlace(sending: Sending): number {
  const now = serverTime();
  const { latest = now } = sending;
  const createdAt = now - latest < LONGEST_UPLOAD ? Math.min(now, latest) : now;
  const isSameChat = ({ pin, chat }: Sending) => pin === sending.pin && chat.id === sending.chat.id;
  const inChat = outbox.all().filter(isSameChat);
  const earlier = inChat.slice(0, Math.max(0, inChat.indexOf(sending)));
  earlier.forEach((other, place) => (other.latest ??= createdAt - earlier.length + place));
  return createdAt;
}

const isDue = ({ account, isWithdrawn, wasTried }: Sending) =>
  account === authentication().currentUser?.uid && (!isWithdrawn || wasTried);
