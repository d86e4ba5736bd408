import { lazyLoadModule } from '@/domain/platform/modules';
import type { WorkDay } from '@/domain/records/workDay';
import { isPermissionDenied } from '@/domain/utils/errors';
import { isTimeout } from '@/services/server/withTimeLimit';
import { joinStored } from '../operations/storedShifts';
import { deleteWorkDayApi } from '../operations/workDayApi';
import { isOwn } from './account';
import {
  type ClockInCacheEntry,
  dropEntry,
  getNext,
  getSent,
  idAfter,
  markHandedIn,
  markSent,
  takeAnswer,
  takeTimer,
} from './entries';
import type { EntryStore } from './entryStore';
import { tellAnswer, type TellHours } from './overruled';
import { sendWorkDay } from './sendWorkDay';

export interface Outbox {
  store: EntryStore;
  tell: TellHours;
  isConnected(): boolean;
}

interface Answer {
  /** How the work day stands. */
  saved: WorkDay[];
  /** The id under which the device goes on with it. */
  id: string;
}

/** Sends what waits of a work day, in the order of its events. Resolves to nothing when nothing was sent. */
export async function sendEntry(outbox: Outbox, id: string): Promise<Answer | undefined> {
  const { store, isConnected } = outbox;
  let answer: Answer | undefined;
  for (let entry = store.get()[id]; entry?.offline && isOwn(entry.account); entry = store.get()[id]) {
    try {
      answer = (await (entry.deleted ? sendDeletion(outbox, entry) : sendPresses(outbox, entry))) ?? answer;
    } catch (error) {
      if (isPermissionDenied(error) && (await handIn(store, id))) return { saved: [], id };
      // A slow line brings no reconnect that would send it again.
      if (!isTimeout(error) || !isConnected()) throw error;
    }
  }
  return answer;
}

async function sendDeletion({ store, tell }: Outbox, entry: ClockInCacheEntry): Promise<Answer> {
  const { id, company = '', employeeID, base } = entry;
  const saved = await deleteWorkDayApi(company, entry, base);
  const shift = joinStored(saved);
  if (shift) tell(shift, employeeID, shift.paid ? 'paidDeletion' : 'deletion');
  const others = dropEntry(store.get(), id);
  await store.change(shift?.startDate ? takeTimer(others, company, shift.employeeID, shift) : others);
  return { saved, id };
}

async function sendPresses({ store, tell }: Outbox, entry: ClockInCacheEntry): Promise<Answer | undefined> {
  const { id, lastTurn } = entry;
  const edit = getNext(entry);
  const versions = getSent(entry, edit.edited);
  await store.change(markSent(store.get(), id, versions));
  const isLatest = ({ updatedAt }: WorkDay) => store.get()[id]?.updatedAt === updatedAt;
  const sent = await sendWorkDay(edit, versions, () => isLatest(edit.edited), lastTurn);
  if (!sent) return undefined;
  // Another page may have gone on with it.
  await store.refresh();
  const { edited, saved, turn } = sent;
  tellAnswer(tell, { ...edit, edited }, sent, isLatest(edited));
  await store.change(takeAnswer(store.get(), id, edited, saved, turn));
  return { saved, id: idAfter(edited, saved) };
}

async function handIn(store: EntryStore, id: string): Promise<boolean> {
  const entry = store.get()[id];
  const { handInLateHours } = await lazyLoadModule(() => import('./lateHours'));
  const late = entry && (await handInLateHours(entry));
  if (late) await store.change(markHandedIn(store.get(), id, late));
  return Boolean(late);
}
