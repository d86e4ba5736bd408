import { deleteField, type DocumentData, type DocumentReference, type Transaction } from 'firebase/firestore';
import { errorHasCode, isPermissionDenied } from '@/domain/utils/errors';
import { changedFields, layChanges, type Lists, withoutUndefined } from '@/domain/utils/mergeChanges';
import { saveOnline } from './saveOnline';
import { transact } from './transact';

interface SaveOptions {
  /** The fields that are lists: what others added to them or took away meanwhile stays. */
  lists?: Lists;
  /** Set where two people can make the same record, because its id says what it is. */
  isNamed?: boolean;
}

/** New documents whose answer was lost, as they were sent: nobody knows whether they arrived. */
const tried = new Map<string, DocumentData>();

/**
 * Saves a form into a document: all of a new one, else what was changed since it was `opened`. Either way what others wrote
 * meanwhile stays. Fails with "record-deleted" when there is nothing left to change. Everything runs in transactions: they
 * take one plain request, and leave nothing queued after a failure.
 */
export async function saveDocument(
  reference: DocumentReference,
  edited: DocumentData,
  opened: DocumentData | null,
  { lists = {}, isNamed = false }: SaveOptions = {},
): Promise<void> {
  const { path } = reference;
  const changes = opened && changedFields(opened, edited);
  const mustRead = changes ? Object.keys(changes).some((field) => field in lists) : isNamed || tried.has(path);
  const merge = async (transaction: Transaction): Promise<void> => {
    const stored = (await transaction.get(reference)).data();
    if (stored?.deleted || (opened && !stored)) throw new Error('record-deleted');
    if (!stored) return void transaction.set(reference, withoutUndefined(edited));
    // Fields that the form does not know stay.
    const known = Object.fromEntries(Object.keys(edited).map((field) => [field, stored[field]]));
    update(transaction, reference, layChanges(stored, opened ?? tried.get(path) ?? known, edited, lists));
  };
  const write = async (transaction: Transaction): Promise<void> => {
    if (changes) update(transaction, reference, changes);
    else transaction.set(reference, withoutUndefined(edited));
  };

  const run = (work: typeof merge) => saveOnline(() => transact(work));
  if (mustRead) await run(merge);
  else {
    if (!opened) tried.set(path, edited);
    // Only a look at what is stored tells a refusal from a deletion.
    await run(write).catch((error) => (isRefused(error) ? run(merge) : Promise.reject(error)));
  }
  tried.delete(path);
}

/** For records that others still name. */
export async function markDeleted(reference: DocumentReference): Promise<void> {
  await saveOnline(() => transact(async (transaction) => void transaction.update(reference, { deleted: true })));
}

export async function removeDocument(reference: DocumentReference): Promise<void> {
  await saveOnline(() => transact(async (transaction) => void transaction.delete(reference)));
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
