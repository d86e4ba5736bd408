import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import { uidOf } from '../callers/uidOf';
import type { Caller } from '../contracts';
import { HttpError } from '../http';
import type { Details } from './details';
import type { Files, NewFile } from './files';
import type { ObjectRecord } from './objects';

/** An upload in pieces. */
export interface Upload {
  readonly name: string;
  readonly caller: Caller;
  readonly details: Details;
  readonly file: NewFile;
  /** The size announced at the start: more is refused. */
  readonly size: number;
  /** The one on its way. The next ends it, so that there are never two. */
  piece?: { readonly request: IncomingMessage; readonly taken: Promise<void> };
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

const MOST_FOR_CALLER = 50;
/** Each holds a file open. */
const MOST_OPEN = 500;
/** After this long an upload makes way for another of its caller. */
const STALLED = 30_000;
const IDLE = 3_600_000;

export function createUploads(files: Files): Uploads {
  const uploads = new Map<string, Upload>();
  /** Starts come one after another, so that each counts those before it. */
  let starting: Promise<unknown> = Promise.resolve();

  async function discard(id: string): Promise<void> {
    const upload = uploads.get(id);
    uploads.delete(id);
    if (upload && !upload.result) await upload.file.discard();
  }

  /** Whoever has begun the most gives way, so that nobody can take all the places. */
  async function makeRoom(caller: Caller): Promise<void> {
    const open = [...uploads].filter(([, { result }]) => !result);
    const byCaller = new Map<string, typeof open>();
    for (const entry of open)
      byCaller.set(uidOf(entry[1].caller), [...(byCaller.get(uidOf(entry[1].caller)) ?? []), entry]);
    const own = byCaller.get(uidOf(caller)) ?? [];
    const isGreedy = caller !== 'admin' && own.length >= MOST_FOR_CALLER;
    if (!isGreedy && open.length < MOST_OPEN) return;
    const [most = []] = isGreedy ? [own] : [...byCaller.values()].toSorted((a, b) => b.length - a.length);
    const [id] = most.find(([, { piece, usedAt }]) => !isGreedy || (!piece && Date.now() - usedAt > STALLED)) ?? [];
    if (id === undefined) throw new HttpError(429, 'RESOURCE_EXHAUSTED', 'Too many uploads at once.');
    await discard(id);
  }

  const cleaning = setInterval(() => {
    for (const [id, { piece, usedAt }] of uploads) if (!piece && Date.now() - usedAt > IDLE) void discard(id);
  }, 60_000).unref();

  return {
    start(upload) {
      const started = starting.then(async () => {
        await makeRoom(upload.caller);
        const id = randomUUID();
        uploads.set(id, { ...upload, file: await files.create(), usedAt: Date.now() });
        return id;
      });
      starting = started.catch(() => undefined);
      return started;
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
