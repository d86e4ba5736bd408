/*
 * Keeps file contents on disk under random names and works out size and checksums while the bytes
 * come in. A new file is created, filled by one or more appends, and then either finished, which
 * yields the name for later reads and removal, or discarded. A sweep clears away what earlier runs
 * left behind.
 */
import { createHash, randomBytes, type Hash } from 'node:crypto';
import { createReadStream, mkdirSync, type ReadStream } from 'node:fs';
import { open, readdir, rm, stat, type FileHandle } from 'node:fs/promises';
import { join } from 'node:path';
import { HttpError } from '../http';
import { crc32c } from './crc32c';

/** A file being written. Its name on the disk is random: no name that a client gives ever becomes a path. */
export interface NewFile {
  readonly file: string;
  readonly size: number;
  /**
   * `most` limits the whole file, not this call: with 10 bytes written and a limit of 15, a chunk
   * of 6 is refused. Calls must not overlap, as size and checksums run on from one to the next.
   */
  append(data: AsyncIterable<Buffer>, most: number): Promise<void>;
  /** Resolves when every byte is on disk. */
  finish(): Promise<{ file: string; size: number; md5Hash: string; crc32c: string }>;
  discard(): Promise<void>;
}

export interface Files {
  create(): Promise<NewFile>;
  read(file: string, range: { start: number; end: number }): ReadStream;
  remove(file: string): Promise<void>;
  /** Removes files that no object names: uploads cut off by a stop, objects replaced just before one. */
  sweep(isUsed: (file: string) => boolean, signal: AbortSignal): Promise<void>;
}

export function openFiles(folder: string): Files {
  const openedAt = Date.now();
  // The first two hex digits choose the folder: "3fa0..." lies in "3f".
  const pathOf = (file: string) => join(folder, file.slice(0, 2), file);
  // All 256 folders are made up front, so `create` can count on its folder being there.
  for (let part = 0; part < 256; part++) {
    mkdirSync(join(folder, part.toString(16).padStart(2, '0')), { recursive: true });
  }

  return {
    async create() {
      const file = randomBytes(16).toString('hex');
      // 'wx' fails if the name exists, so no other file can be overwritten.
      return newFile(file, await open(pathOf(file), 'wx'), () => rm(pathOf(file), { force: true }));
    },
    // `end` is included: 0 to 99 reads 100 bytes.
    read: (file, range) => createReadStream(pathOf(file), range),
    remove: (file) => rm(pathOf(file), { force: true }),
    async sweep(isUsed, signal) {
      for (const part of await readdir(folder)) {
        for (const file of await readdir(join(folder, part))) {
          if (signal.aborted) return;
          if (isUsed(file)) continue;
          const { birthtimeMs } = await stat(pathOf(file));
          // A file still being uploaded may be named by no object yet. Its birth after the opening
          // spares it.
          if (birthtimeMs < openedAt) await rm(pathOf(file), { force: true });
        }
      }
    },
  };
}

function newFile(file: string, handle: FileHandle, remove: () => Promise<void>): NewFile {
  const md5: Hash = createHash('md5');
  let checksum = 0;
  let size = 0;
  return {
    file,
    get size() {
      return size;
    },
    async append(data, most) {
      for await (const chunk of data) {
        // Checked before writing, so a refused chunk changes nothing, though earlier chunks of the
        // same call stay in the file.
        if (size + chunk.length > most) throw new HttpError(413, 'RESOURCE_EXHAUSTED', 'The file is too large.');
        await handle.appendFile(chunk).catch(explain);
        size += chunk.length;
        md5.update(chunk);
        checksum = crc32c(chunk, checksum);
      }
    },
    async finish() {
      // Can be called once: afterwards the handle is closed and the hash is used up.
      await handle.sync();
      await handle.close();
      const sum = Buffer.alloc(4);
      // The checksum is encoded as four bytes, highest first: 1 becomes "AAAAAQ==".
      sum.writeUInt32BE(checksum);
      return { file, size, md5Hash: md5.digest('base64'), crc32c: sum.toString('base64') };
    },
    async discard() {
      await handle.close();
      await remove();
    },
  };
}

/** The client shows this as its own error instead of trying again. */
function explain(error: NodeJS.ErrnoException): never {
  if (error.code !== 'ENOSPC') throw error;
  throw new HttpError(402, 'RESOURCE_EXHAUSTED', "The server's disk is full.");
}
