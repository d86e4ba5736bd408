import { createHash, randomBytes, type Hash } from 'node:crypto';
import { createReadStream, mkdirSync, rmSync, type ReadStream } from 'node:fs';
import { open, readdir, rename, rm, stat, statfs, type FileHandle } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { HttpError } from '../http';
import { createLimit } from '../limits';
import { crc32c } from './crc32c';

/** A file being written. Its name on the disk is random: no name that a client gives ever becomes a path. */
export interface NewFile {
  readonly file: string;
  readonly size: number;
  /** Strangers may fill the disk less far. */
  append(data: AsyncIterable<Buffer>, most: number, isStranger?: boolean): Promise<void>;
  /** Resolves when every byte is on disk. */
  finish(): Promise<{ file: string; size: number; md5Hash: string; crc32c: string }>;
  discard(): Promise<void>;
}

export interface Files {
  create(): Promise<NewFile>;
  read(file: string, range: { start: number; end: number }): ReadStream;
  remove(file: string): Promise<void>;
  /**
   * How many files are there that objects name, and how many of earlier runs that none names. The latter stay: it may be the
   * database that is the wrong one.
   */
  count(isUsed: (file: string) => boolean, signal: AbortSignal): Promise<{ used: number; unknown: number }>;
}

export function openFiles(folder: string): Files {
  const openedAt = Date.now();
  const pathOf = (file: string) => join(folder, file.slice(0, 2), file);
  const parts = Array.from({ length: 256 }, (_, part) => join(folder, part.toString(16).padStart(2, '0')));
  // Uploads lie apart until they are whole, so that those which a stop has cut off can be told from all others.
  const unfinished = join(folder, 'unfinished');
  rmSync(unfinished, { recursive: true, force: true });
  for (const part of [...parts, unfinished]) mkdirSync(part, { recursive: true, mode: 0o700 });

  return {
    async create() {
      const file = randomBytes(16).toString('hex');
      const path = join(unfinished, file);
      return newFile(file, await open(path, 'wx', 0o600), { path, final: pathOf(file) });
    },
    read: (file, range) => createReadStream(pathOf(file), range),
    remove: (file) => rm(pathOf(file), { force: true }),
    async count(isUsed, signal) {
      let [used, unknown] = [0, 0];
      for (const part of parts) {
        for (const file of await readdir(part)) {
          signal.throwIfAborted();
          if (isUsed(file)) used++;
          else {
            const written = await stat(join(part, file)).catch(() => undefined);
            if (written && written.mtimeMs < openedAt) unknown++;
          }
        }
      }
      return { used, unknown };
    },
  };
}

/** Stays free on the disk, in bytes: files can wait, clock-ins cannot. */
const RESERVE = 256 * 1024 * 1024;
const RESERVE_FROM_STRANGERS = 2048 * 1024 * 1024;

function newFile(file: string, handle: FileHandle, { path, final }: { path: string; final: string }): NewFile {
  const md5: Hash = createHash('md5');
  let checksum = 0;
  let size = 0;
  return {
    file,
    get size() {
      return size;
    },
    async append(data, most, isStranger = false) {
      for await (const chunk of data) {
        const { bavail, bsize } = await statfs(path);
        if (bavail * bsize < RESERVE) throw diskFull();
        if (isStranger && bavail * bsize < RESERVE_FROM_STRANGERS) throw diskFull('strangers', '2 GB');
        if (size + chunk.length > most) throw new HttpError(413, 'RESOURCE_EXHAUSTED', 'The file is too large.');
        await handle.appendFile(chunk).catch(explain);
        size += chunk.length;
        md5.update(chunk);
        checksum = crc32c(chunk, checksum);
      }
    },
    async finish() {
      await handle.sync();
      await handle.close();
      await rename(path, final);
      await syncFolder(dirname(final));
      const sum = Buffer.alloc(4);
      sum.writeUInt32BE(checksum);
      return { file, size, md5Hash: md5.digest('base64'), crc32c: sum.toString('base64') };
    },
    async discard() {
      await handle.close();
      await rm(path, { force: true });
    },
  };
}

/** Else a power cut could put a file back among the unfinished ones. Windows cannot open folders. */
async function syncFolder(folder: string): Promise<void> {
  if (process.platform === 'win32') return;
  const handle = await open(folder);
  await handle.sync().finally(() => handle.close());
}

/** The client shows this as its own error instead of trying again. */
function explain(error: NodeJS.ErrnoException): never {
  throw error.code === 'ENOSPC' ? diskFull() : error;
}

const warnings = createLimit(1, 60);

function diskFull(whose: 'anybody' | 'strangers' = 'anybody', free = '256 MB'): HttpError {
  const from = whose === 'strangers' ? ' from accounts of no company that works here' : '';
  if (warnings.use(whose))
    console.warn(`The disk is almost full: the server takes no files${from} until ${free} are free.`);
  return new HttpError(402, 'RESOURCE_EXHAUSTED', "The server's disk is full.");
}
