import type { PrivacyLevels } from '../constants';

/** A folder of a company, or of a job: then it has the job's id and no name. */
export interface FileFolder {
  id: string;
  name?: string;
  privacy: PrivacyLevels;
  numberOfFiles: number;
  updated: number;
}

/** A file, stored or on its way: picked and waiting, delivered by the server, or only shown. */
export interface FileRecord {
  id: string;
  /** Without extension. */
  name: string;
  /** Lower case. */
  ext: string;
  /** Download address; a local address while pending, "" for delivered files. */
  url: string;
  mimeType?: string;
  /** Bytes as decimal text. */
  size?: string;
  /** Id of the folder. */
  parent?: string;
  /** Path of the stored object. */
  ref?: string;
  /** Creation time as ISO text. */
  created?: string;
  /** A copy of the folder's. */
  privacy?: PrivacyLevels;
  /** Content of a delivered file. */
  base64?: string;
}

/** A file built by the app server. */
export interface ServerFileResult {
  /** Base64. */
  data: string;
  type: string;
  name: string;
  /** The mail that it was made for did not go out. */
  unsent?: boolean;
}
