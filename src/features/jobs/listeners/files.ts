import {
  doc,
  documentId,
  limit as first,
  onSnapshot,
  orderBy,
  query,
  type QueryConstraint,
  where,
} from 'firebase/firestore';
import { PrivacyLevels } from '@/domain/constants';
import type { FileFolder, FileRecord } from '@/domain/records/file';
import { currentAddress } from '@/services/files/currentAddress';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/reporting/notify';
import { compareTexts } from '@/domain/utils/compareTexts';
import { filesOf, foldersOf, type StoredFolder } from '../references';

/** What the server lets members see; their queries must say so themselves. */
const visible = (isAdmin: boolean): QueryConstraint[] =>
  isAdmin ? [] : [where('privacy', '==', PrivacyLevels.PUBLIC)];

/** Follows the folders that the user may see, the last changed one first. */
export function listenToFileFolders(pin: string, isAdmin: boolean, callback: (folders: FileFolder[]) => void): Stop {
  return onSnapshot(
    query(foldersOf(pin), ...visible(isAdmin), orderBy('updated', 'desc')),
    ({ docs }) => callback(docs.map((folder) => ({ ...folder.data(), id: folder.id }))),
    notify,
  );
}

/** Follows one folder; undefined while it does not exist. */
export function listenToFolder(
  pin: string,
  folderId: string,
  callback: (folder: (Pick<StoredFolder, 'privacy'> & Partial<StoredFolder>) | undefined) => void,
): Stop {
  const follow = (): Stop =>
    onSnapshot(
      doc(foldersOf(pin), folderId),
      (folder) => callback(folder.data()),
      ({ code }) => {
        if (code !== 'permission-denied') return;
        stop = awaitPublic();
        // Of a folder for admins others learn nothing else.
        callback({ privacy: PrivacyLevels.ADMIN });
      },
    );
  // A refused listener has ended, but a query for public folders may wait for this one.
  const awaitPublic = (): Stop =>
    onSnapshot(
      query(foldersOf(pin), ...visible(false), where(documentId(), '==', folderId)),
      { includeMetadataChanges: true },
      ({ empty, metadata }) => {
        if (empty || metadata.fromCache) return;
        stop();
        stop = follow();
      },
      notify,
    );
  let stop = follow();
  return () => stop();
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
  return onSnapshot(
    query(filesOf(pin), where('parent', '==', folderId), ...visible(isAdmin), ...newest),
    ({ docs }) => {
      const files = docs.map((file) => file.data()).map((file) => ({ ...file, url: currentAddress(file.url) }));
      callback(files.sort((a, b) => compareTexts(b.created ?? '', a.created ?? '')));
    },
    notify,
  );
}
