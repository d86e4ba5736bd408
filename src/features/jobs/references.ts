import type { Client } from '@/domain/records/client';
import type { FileFolder, FileRecord } from '@/domain/records/file';
import { collectionOf, documentOf } from '@/services/firebase/firestore';

/** The id of a folder is the name of its document only. */
export type StoredFolder = Omit<FileFolder, 'id'>;

export const clientsOf = (pin: string) => collectionOf<Client>(`CompanyClients/${pin}/Clients`);

export const foldersOf = (pin: string) => collectionOf<StoredFolder>(`CompanyFileFolders/${pin}/FileFolders`);

export const filesOf = (pin: string) => collectionOf<FileRecord>(`CompanyFiles/${pin}/Files`);

export const storageUsedOf = (pin: string) => documentOf<{ bytes: number }>(`StorageUsed/${pin}`);
