import type { Change, ParamsOf } from 'firebase-functions';
import * as database from 'firebase-functions/database';
import * as firestore from 'firebase-functions/firestore';

// The cloud forgets an event whose function failed, unless it is told to send it again.

export const onValueWritten = <Path extends string>(
  ref: Path,
  handle: (event: database.DatabaseEvent<Change<database.DataSnapshot>, ParamsOf<Path>>) => Promise<void>,
) => database.onValueWritten({ ref, retry: true }, handle);

type Written = Change<firestore.DocumentSnapshot> | undefined;

export const onDocumentWritten = <Path extends string>(
  document: Path,
  handle: (event: firestore.FirestoreEvent<Written, ParamsOf<Path>>) => Promise<void>,
) => firestore.onDocumentWritten({ document, retry: true }, handle);

export const onDocumentDeleted = <Path extends string>(
  document: Path,
  handle: (
    event: firestore.FirestoreEvent<firestore.QueryDocumentSnapshot | undefined, ParamsOf<Path>>,
  ) => Promise<void>,
) => firestore.onDocumentDeleted({ document, retry: true }, handle);
