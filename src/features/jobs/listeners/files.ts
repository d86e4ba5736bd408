import { doc, documentId, limit as first, orderBy, query, type QueryConstraint, where } from 'firebase/firestore';
import { PrivacyLevels } from '@/domain/constants';
import type { FileFolder, FileRecord } from '@/domain/records/file';
import { currentAddress } from '@/services/files/currentAddress';
import {
  addFirestoreListener,
  addGuardedDocumentListener,
  addKeptListener,
} from '@/services/listeners/firestoreListener';
import { getListenersManager, type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { compareTexts } from '@/domain/utils/compareTexts';
import { filesOf, foldersOf, type StoredFolder } from '../references';

/** What the server lets members see; their queries must say so themselves. */
const visible = (isAdmin: boolean): QueryConstraint[] =>
  isAdmin ? [] : [where('privacy', '==', PrivacyLevels.PUBLIC)];

/** Follows the folders that the user may see, the last changed one first. */
export function listenToFileFolders(pin: string, isAdmin: boolean, callback: (folders: FileFolder[]) => void): Stop {
  return addFirestoreListener(
    uniqueListenerId('file_folders'),
    query(foldersOf(pin), ...visible(isAdmin), orderBy('updated', 'desc')),
    ({ docs }) => callback(docs.map((folder) => ({ ...folder.data(), id: folder.id }))),
  );
}

/** Follows one folder; undefined while it does not exist. */
export function listenToFolder(
  pin: string,
  folderId: string,
  callback: (folder: (Pick<StoredFolder, 'privacy'> & Partial<StoredFolder>) | undefined) => void,
): Stop {
  // The two take turns under one id.
  const id = uniqueListenerId('file_folder');
  const follow = () =>
    addGuardedDocumentListener(
      id,
      doc(foldersOf(pin), folderId),
      (folder) => callback(folder.data()),
      () => {
        awaitPublic();
        // Of a folder for admins others learn nothing else.
        callback({ privacy: PrivacyLevels.ADMIN });
      },
    );
  // A refused listener has ended, but a query for public folders may wait for this one.
  const awaitPublic = () =>
    addKeptListener(
      id,
      query(foldersOf(pin), ...visible(false), where(documentId(), '==', folderId)),
      ({ empty }) => void (empty || follow()),
    );
  follow();
  return () => getListenersManager().removeListener(id);
}

interface FilesRequest {
  pin: string;
  folderId: string;
  isAdmin: boolean;
  /** Only so many of the newest. */
  limit?: number;
}

/** Follows the files of a folder that the user may see, the newest first. */
export function listenToFiles(
  { pin, folderId, isAdmin, limit }: FilesRequest,
  callback: (files: FileRecord[]) => void,
): Stop {
  const newest = limit ? [orderBy('created', 'desc'), first(limit)] : [];
  return addFirestoreListener(
    uniqueListenerId('files'),
    query(filesOf(pin), where('parent', '==', folderId), ...visible(isAdmin), ...newest),
    ({ docs }) => {
      const files = docs.map((file) => file.data()).map((file) => ({ ...file, url: currentAddress(file.url) }));
      callback(files.sort((a, b) => compareTexts(b.created ?? '', a.created ?? '')));
    },
  );
}
