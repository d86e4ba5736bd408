import { collection, type CollectionReference, doc, type DocumentReference } from 'firebase/firestore';
import type { Client } from '@/domain/records/client';
import type { FileFolder, FileRecord } from '@/domain/records/file';
import { firestore } from '@/services/firebase/firestore';

/** The id of a folder is the name of its document only. */
export type StoredFolder = Omit<FileFolder, 'id'>;

// The one place that says which records lie where.

export const clientsOf = (pin: string) =>
  collection(firestore(), `CompanyClients/${pin}/Clients`) as CollectionReference<Client, Client>;

export const foldersOf = (pin: string) =>
  collection(firestore(), `CompanyFileFolders/${pin}/FileFolders`) as CollectionReference<StoredFolder, StoredFolder>;

export const filesOf = (pin: string) =>
  collection(firestore(), `CompanyFiles/${pin}/Files`) as CollectionReference<FileRecord, FileRecord>;

export const storageUsedOf = (pin: string) =>
  doc(firestore(), 'StorageUsed', pin) as DocumentReference<{ bytes: number }, { bytes: number }>;
