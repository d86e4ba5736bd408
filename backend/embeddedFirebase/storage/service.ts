/*
 * Holds what the ways to upload share: the question to the rules, the count against the caller's
 * quota, and the care for files on the disk. Client uploads pass admitUpload before their bytes,
 * countBytes while they come and keepUpload at the end. A written file is noted as loose until a
 * record names it, so that the next start can remove it after a crash.
 */
import { mayUpload, QUOTA_USED, takeUpload } from '../callers/quotas';
import type { AddressFor, Caller, ReadDocument, StorageRules, StoredObject } from '../contracts';
import { HttpError } from '../http';
import { withDetails, type Details } from './details';
import type { Files, NewFile } from './files';
import { newDownloadToken, type ObjectRecord, type Objects } from './objects';

/** What all calls share. */
export interface StorageService {
  objects: Objects;
  files: Files;
  largest: number;
  addressFor: AddressFor;
  isStranger(caller: Caller): boolean;
  allow(method: Method, name: string, caller: Caller, next?: StoredObject): void;
}

type Method = Parameters<StorageRules['allows']>[0];

export function createGuard(objects: Objects, rules: StorageRules, read: ReadDocument): StorageService['allow'] {
  return (method, name, caller, next) => {
    const stored = objects.get(name) ?? null;
    // The admin passes without the rules being asked. For "list" the name is a prefix, so stored
    // is null unless an object has just that name.
    if (caller === 'admin' || rules.allows(method, name, caller, { stored, next: next ?? null }, read)) return;
    throw new HttpError(403, 'PERMISSION_DENIED', 'Permission denied.');
  };
}

/** Before the bytes come. */
export function admitUpload(service: StorageService, next: StoredObject, caller: Caller): void {
  allowUpload(service, next, caller);
  if (!mayUpload(caller, next.size)) throw quotaUsed();
}

/** Passes the bytes of an upload on as long as its caller may store more. */
export async function* countBytes(data: AsyncIterable<Buffer>, caller: Caller): AsyncIterable<Buffer> {
  for await (const chunk of data) {
    // Counted before it is passed on, so a chunk beyond the quota never reaches the file.
    if (!takeUpload(caller, chunk.length)) throw quotaUsed();
    yield chunk;
  }
}

/** By this code the client knows that it need not try again. */
const quotaUsed = () => new HttpError(402, 'RESOURCE_EXHAUSTED', QUOTA_USED);

function allowUpload(service: StorageService, next: StoredObject, caller: Caller): void {
  if (next.size > service.largest) throw new HttpError(413, 'RESOURCE_EXHAUSTED', 'The file is too large.');
  service.allow(service.objects.get(next.name) ? 'update' : 'create', next.name, caller, next);
}

/** Makes a written file the object of this name, if the rules still agree now that its size is certain. */
export async function keepUpload(
  service: StorageService,
  name: string,
  caller: Caller,
  details: Details,
  newFile: NewFile,
): Promise<ObjectRecord> {
  // Noted first, so a crash before put leaves a trace; put takes the note away in the same write
  // that saves the record.
  await service.objects.loose.add(newFile.file);
  const written = await newFile.finish();
  try {
    const now = Date.now();
    const object = withDetails<ObjectRecord>(
      {
        name,
        contentType: 'application/octet-stream',
        metadata: {},
        ...written,
        downloadToken: newDownloadToken(),
        createdAt: now,
        updatedAt: now,
        revision: 1,
      },
      details,
    );
    // Asked again because the real size may differ from the announced one, and the name may have
    // been taken or freed meanwhile.
    allowUpload(service, object, caller);
    const replaced = await service.objects.put(object);
    if (replaced) await dropFile(service, replaced.file);
    return object;
  } catch (error) {
    await dropFile(service, written.file);
    throw error;
  }
}

/** Removes a file that no object names. */
export async function dropFile(
  { objects, files }: Pick<StorageService, 'objects' | 'files'>,
  file: string,
): Promise<void> {
  // The file goes first: after a crash in between, the note is still there and the next start
  // repeats the removal.
  await files.remove(file);
  void objects.loose.forget(file);
}

/**
 * The limit is in UTF-8 bytes: 600 times "é" makes 1,200 and is refused. Listing relies on the ban
 * on control characters, as it steps past a name by appending \x01.
 */
export function checkName(name: string | null | undefined): string {
  // oxlint-disable-next-line no-control-regex
  if (!name || Buffer.byteLength(name) > 1024 || /[\0-\x1f\x7f]/.test(name)) {
    throw new HttpError(400, 'INVALID_ARGUMENT', 'The object needs a valid name.');
  }
  return name;
}
