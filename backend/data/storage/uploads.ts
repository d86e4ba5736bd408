/*
 * Remembers uploads between the requests that bring their pieces. An upload is started under a
 * random id and looked up by it for each piece, which also renews its time; a timer drops those
 * left idle. Everything is held in memory, so a restart forgets the ids.
 */
import { randomUUID } from 'node:crypto';
import type { Caller } from '../contracts';
import { HttpError } from '../http';
import type { Details } from './details';
import type { Files, NewFile } from './files';
import type { ObjectRecord } from './objects';

/** An upload in pieces. */
interface Upload {
  readonly name: string;
  readonly caller: Caller;
  readonly details: Details;
  /**
   * Belongs to the upload until `result` is set; from then on `discard` leaves it alone.
   */
  readonly file: NewFile;
  /** The size announced at the start: more is refused. */
  readonly size: number;
  /** One piece at a time. */
  busy: boolean;
  usedAt: number;
  /** Kept for a client that missed the last answer and asks again. */
  result?: ObjectRecord;
}

export interface Uploads {
  start(upload: Pick<Upload, 'name' | 'caller' | 'details' | 'size'>): Promise<string>;
  find(id: string): Upload;
  discard(id: string): Promise<void>;
  stop(): void;
}

const MOST_OPEN = 200;
const IDLE = 3_600_000;

export function createUploads(files: Files): Uploads {
  const uploads = new Map<string, Upload>();
  // Finished uploads stay in the map for repeated questions, but do not count towards the limit.
  const unfinished = () => [...uploads.values()].filter(({ result }) => !result).length;

  async function discard(id: string): Promise<void> {
    const upload = uploads.get(id);
    // Leaves the map before the file is closed, so a second call meanwhile finds nothing to
    // discard.
    uploads.delete(id);
    if (upload && !upload.result) await upload.file.discard();
  }

  const cleaning = setInterval(() => {
    // A busy upload is spared however long its piece takes.
    for (const [id, { busy, usedAt }] of uploads) if (!busy && Date.now() - usedAt > IDLE) void discard(id);
  }, 60_000).unref();

  return {
    async start(upload) {
      if (unfinished() >= MOST_OPEN) throw new HttpError(429, 'RESOURCE_EXHAUSTED', 'Too many uploads at once.');
      const id = randomUUID();
      uploads.set(id, { ...upload, file: await files.create(), busy: false, usedAt: Date.now() });
      return id;
    },
    find(id) {
      const upload = uploads.get(id);
      if (!upload) throw new HttpError(404, 'NOT_FOUND', 'There is no such upload.');
      upload.usedAt = Date.now();
      return upload;
    },
    discard,
    stop: () => clearInterval(cleaning),
  };
}
