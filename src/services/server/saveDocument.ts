import { deleteField, type DocumentData, type DocumentReference, type Transaction } from 'firebase/firestore';
import { errorHasCode, isPermissionDenied } from '@/domain/utils/errors';
import {
  changedFields,
  layChanges,
  type Lists,
  type Together,
  whereStored,
  withoutUndefined,
} from '@/domain/utils/mergeChanges';
import { addReceipt, readArrived } from './receipts';
import { recallTries } from './recallTries';
import { saveOnline } from './saveOnline';
import { transact } from './transact';

interface SaveOptions {
  /** The fields that are lists: what others added to them or took away meanwhile stays. */
  lists?: Lists;
  together?: Together;
  /**
   * Set where two people can make the same record, because its id says what it is: what a new one began with. Only what was
   * changed of that is laid over somebody else's.
   */
  filledIn?: DocumentData;
  /** Set where a record can be opened before it is stored. */
  mayBeNew?: boolean;
  /** Set where a deleted record still takes the edits of whoever opened it as a deleted one. */
  outlivesDeletion?: boolean;
  /** The record as the form began with it, where `opened` is made of that for each try. */
  opening?: object | null;
}

/**
 * Saves a form into a document: all of a new one, else what was changed since it was `opened`. Either way what others wrote
 * meanwhile stays. Fails with "record-deleted" when there is nothing left to change. Everything runs in transactions: they
 * take one plain request, and leave nothing queued after a failure.
 *
 * With `filledIn` it tells whether somebody else has saved any of these fields since the form was opened.
 */
export async function saveDocument(
  reference: DocumentReference,
  edited: DocumentData,
  opened: DocumentData | null,
  { lists = {}, together, filledIn, mayBeNew = false, outlivesDeletion = false, opening = opened }: SaveOptions = {},
): Promise<boolean> {
  const changes = opened && changedFields(opened, edited, together);
  const hasLists = changes !== null && Object.keys(changes).some((field) => field in lists);

  return recallTries(opening ?? reference.path, edited, async (sent, name) => {
    const merge = async (transaction: Transaction): Promise<boolean> => {
      const [snapshot, arrived] = await Promise.all([transaction.get(reference), readArrived(transaction, sent)]);
      const stored = snapshot.data();
      const start = arrived ?? opened ?? (filledIn && whereStored(filledIn, stored));
      const isClosed = stored?.deleted && !(outlivesDeletion && opened?.deleted);
      const isGone = !stored && (arrived || (opened && !mayBeNew));
      if (isClosed || isGone) throw new Error('record-deleted');
      write(transaction, stored ? layChanges(stored, start ?? {}, edited, lists, together) : null);
      const others = changedFields(arrived ?? opened ?? {}, { ...stored });
      return Object.keys(edited).some((field) => field in others);
    };
    const write = (transaction: Transaction, fields: DocumentData | null): void => {
      if (fields) update(transaction, reference, fields);
      else transaction.set(reference, withoutUndefined(edited));
      addReceipt(transaction, name);
    };
    const run = (work: (transaction: Transaction) => Promise<boolean>) => saveOnline(() => transact(work));
    if (filledIn || mayBeNew || (outlivesDeletion && opened) || hasLists || sent.length > 0) return run(merge);
    const writeUnseen = async (transaction: Transaction) => {
      write(transaction, changes);
      return false;
    };
    // Only a look at what is stored tells a refusal from a deletion.
    return run(writeUnseen).catch((error) => (isRefused(error) ? run(merge) : Promise.reject(error)));
  });
}

/** For records that others still name. */
export async function markDeleted(reference: DocumentReference): Promise<void> {
  await writeDocuments((transaction) => transaction.update(reference, { deleted: true }));
}

export async function removeDocument(reference: DocumentReference): Promise<void> {
  await writeDocuments((transaction) => transaction.delete(reference));
}

/** Writes that need to know nothing of what is stored. All of them arrive or none, up to 500. */
export async function writeDocuments(write: (transaction: Transaction) => unknown): Promise<void> {
  await saveOnline(() => transact(async (transaction) => void write(transaction)));
}

function update(transaction: Transaction, reference: DocumentReference, changes: DocumentData): void {
  const fields = Object.entries(changes).map(([field, value]) => [
    field,
    value === undefined ? deleteField() : withoutUndefined(value),
  ]);
  if (fields.length > 0) transaction.update(reference, Object.fromEntries(fields));
}

const isRefused = (error: unknown): boolean =>
  isPermissionDenied(error) || (errorHasCode(error) && error.code === 'not-found');
