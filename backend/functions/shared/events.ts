import type { Change, ParamsOf } from 'firebase-functions';
import * as database from 'firebase-functions/database';
import * as firestore from 'firebase-functions/firestore';

// The cloud forgets an event whose function failed, unless it is told to send it again.
const RETRY = { retry: true };
/** On one machine, what follows from a change of access waits for nothing else. */
export const URGENT = { labels: { urgent: '' } };

type Values<Path extends string> = database.DatabaseEvent<Change<database.DataSnapshot>, ParamsOf<Path>>;
type Documents<Path extends string> = firestore.FirestoreEvent<
  Change<firestore.DocumentSnapshot> | undefined,
  ParamsOf<Path>
>;
type Deleted<Path extends string> = firestore.FirestoreEvent<
  firestore.QueryDocumentSnapshot | undefined,
  ParamsOf<Path>
>;
type Handler<Event> = (event: Event) => Promise<void>;

export const onValueWritten = <Path extends string>(ref: Path, handle: Handler<Values<Path>>) =>
  database.onValueWritten({ ref, ...RETRY }, handle);

export const onAccessWritten = <Path extends string>(ref: Path, handle: Handler<Values<Path>>) =>
  database.onValueWritten({ ref, ...RETRY, ...URGENT }, handle);

export const onDocumentWritten = <Path extends string>(document: Path, handle: Handler<Documents<Path>>) =>
  firestore.onDocumentWritten({ document, ...RETRY }, handle);

export const onPrivacyWritten = <Path extends string>(document: Path, handle: Handler<Documents<Path>>) =>
  firestore.onDocumentWritten({ document, ...RETRY, ...URGENT }, handle);

export const onDocumentDeleted = <Path extends string>(document: Path, handle: Handler<Deleted<Path>>) =>
  firestore.onDocumentDeleted({ document, ...RETRY }, handle);
