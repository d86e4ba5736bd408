import { deleteField, type DocumentData, type DocumentReference, setDoc, updateDoc } from 'firebase/firestore';
import { changedFields, withoutUndefined } from '@/domain/utils/mergeChanges';
import { saveOnline } from './saveOnline';

/**
 * Saves a form into a document: all of a new one, else what was changed since it was `opened`. Either way what others wrote
 * meanwhile stays, also their mark that it is deleted.
 */
export function saveDocument(reference: DocumentReference, edited: DocumentData, opened: DocumentData | null) {
  if (!opened) return saveOnline(() => setDoc(reference, withoutUndefined(edited), { merge: true }));
  const changes = Object.entries(changedFields(opened, edited)).map(([field, value]) => [
    field,
    value === undefined ? deleteField() : withoutUndefined(value),
  ]);
  return saveOnline(() => updateDoc(reference, Object.fromEntries(changes)));
}
