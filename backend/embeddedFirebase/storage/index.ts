/*
 * Answers HTTP calls for stored files, both those of Firebase clients below "/v0" and those of
 * server code. Records, files, open uploads and rules are put into one service object that is
 * passed on with each call. The handler finds the route and the caller, then turns to a single
 * object, to a listing or to one of the three ways to receive a file. A check of the disk against
 * the records starts at once and runs beside the calls; stopping waits for it.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { shareOf } from '../callers/shares';
import type { Caller, ReadDocument, StorageRules, Store, Verify } from '../contracts';
import { bearer, HttpError, readJson, sendJson } from '../http';
import { LONGEST_DETAILS, readDetails, toWire, withDetails } from './details';
import { sendObject } from './download';
import { openFiles } from './files';
import { openObjects, type ObjectRecord } from './objects';
import { receiveFromServer, receivePiece, receiveWhole, type Call } from './receive';
import { checkName, createGuard, dropFile, type StorageService } from './service';
import { createUploads } from './uploads';

export interface StorageOptions extends Pick<StorageService, 'addressFor'> {
  store: Store;
  /** Where the files lie. */
  folder: string;
  rules: StorageRules;
  /** Rules may look at documents. */
  read: ReadDocument;
  verify: Verify;
  /** In bytes; the rules may allow less. */
  largest?: number;
}

export interface Storage {
  /** Answers calls about stored files; false when the path is none of them. */
  handle(request: IncomingMessage, response: ServerResponse, url: URL): Promise<boolean>;
  stop(): Promise<void>;
}

const TOKENS = 'firebaseStorageDownloadTokens';
const LARGEST = 200 * 1024 * 1024;

export function createStorage({
  store,
  folder,
  rules,
  read,
  verify,
  addressFor,
  largest = LARGEST,
}: StorageOptions): Storage {
  const objects = openObjects(store);
  const files = openFiles(join(folder, 'objects'));
  // Unfinished uploads are kept in memory only: after a restart their ids get a 404.
  const uploads = createUploads(files);
  const service: StorageService = {
    objects,
    files,
    largest,
    addressFor,
    isStranger: (caller) => caller !== 'admin' && !(caller && store.room.trusted.has(caller.sub)),
    allow: createGuard(objects, rules, read),
  };
  const stopping = new AbortController();
  // Not awaited, so calls are answered meanwhile. The catch keeps this promise from rejecting,
  // which lets stop await it without a try; an error after the abort is dropped.
  const checking = check().catch((error: unknown) => stopping.signal.aborted || console.error(error));

  /** Folders are restored from copies, and a half of one starts as well. */
  async function check(): Promise<void> {
    // The list is read before the first await, thus before a new upload can note its own file as
    // loose. Read later, it could name a file that is just about to become an object, and this
    // loop would delete it.
    for (const file of objects.loose.all()) await dropFile(service, file);
    const known = objects.count();
    const { used, unknown } = await files.count(objects.usesFile, stopping.signal);
    // Calls go on during the count, so the lower of the two totals is taken: with 10 records
    // before, 11 after one upload and 10 files used, 10 - 10 = 0 gives no false alarm.
    const missing = Math.min(known, objects.count()) - used;
    if (missing > 0) {
      console.warn(`${folder}/objects lacks ${countFiles(missing)}: put back the whole data folder from its copy.`);
    }
    if (unknown > 0) {
      console.warn(
        `The database knows nothing of ${countFiles(unknown)}; nothing was deleted, but is ovanto.sqlite the latest one?`,
      );
    }
  }

  function callerOf(request: IncomingMessage, isClient: boolean): Caller {
    // Google's own library shows no key to a server that is not Google's.
    const token = bearer(request) ?? (isClient ? undefined : 'owner');
    const caller = token === undefined ? null : verify(token, request.socket);
    if (token !== undefined && caller === null) throw new HttpError(401, 'UNAUTHENTICATED', 'The sign-in is over.');
    return caller;
  }

  return {
    async stop() {
      uploads.stop();
      stopping.abort();
      await checking;
    },
    async handle(request, response, url) {
      // Clients call below "/v0", the server's own code by the paths of the storage service itself.
      const route = /^(\/v0|(?:\/upload|\/download)?(?:\/storage\/v1)?)\/b\/([^/]+)\/o(?:\/(.+))?$/.exec(url.pathname);
      if (!route) return false;
      // For "/v0/b/x/o/a%2Fb.txt" face is "/v0", bucket "x" and path "a%2Fb.txt"; for
      // "/upload/storage/v1/b/x/o" path stays undefined, which means a listing or an upload.
      const [, face, bucket = '', path] = route;
      const caller = callerOf(request, face === '/v0');
      if (face !== '/v0' && caller !== 'admin') return false;

      shareOf(request)?.belongsTo(caller);
      // The bucket only goes into answers: records are found by name alone, so one name in two
      // buckets is the same object.
      const call = { request, response, url, bucket: decode(bucket), caller };
      if (path !== undefined) await answerObject(service, call, checkName(decode(path)));
      else if (request.method === 'GET') list(service, call);
      else if (request.headers['x-goog-upload-command']) await receivePiece(service, uploads, call);
      else if (caller === 'admin' && (request.method === 'PUT' || url.searchParams.get('uploadType') === 'resumable')) {
        await receiveFromServer(service, uploads, call);
      } else await receiveWhole(service, call);
      return true;
    },
  };
}

const countFiles = (count: number) => (count === 1 ? '1 stored file' : `${count} stored files`);

async function answerObject(service: StorageService, call: Call, name: string): Promise<void> {
  const { request, response, url, caller, bucket } = call;
  const object = service.objects.get(name);
  const media = url.searchParams.get('alt') === 'media';
  // Whoever has the download address needs no other right.
  const hasAddress = media && object !== undefined && url.searchParams.get('token') === object.downloadToken;

  switch (request.method) {
    case 'GET':
    case 'HEAD':
      // Rights come before found, so a caller without them gets 403 whether or not the object
      // exists.
      if (!hasAddress) service.allow('get', name, caller);
      if (media) return sendObject(request, response, found(object), service.files);
      return sendJson(response, toWire(found(object), bucket));
    case 'PATCH': {
      const details = readDetails(await readJson(request, LONGEST_DETAILS));
      service.allow('update', name, caller, withDetails(found(object), details));
      // By this name the server's own code knows what opens the download address.
      const { [TOKENS]: downloadToken, ...metadata } = details.metadata ?? {};
      // The record is read anew inside the write, since it may have changed while the body came
      // in; the revision counts on from that one. A token sent by a client is taken out of the
      // metadata but not used.
      const changed = await service.objects.change(name, (current) => ({
        ...withDetails(current, { ...details, metadata }),
        downloadToken: caller === 'admin' && downloadToken ? downloadToken : current.downloadToken,
        updatedAt: Date.now(),
        revision: current.revision + 1,
      }));
      return sendJson(response, toWire(found(changed), bucket));
    }
    case 'DELETE':
      service.allow('delete', name, caller);
      // Deletes the record and notes its file as loose in one write, so a crash before dropFile
      // leaves the file to the check of the next start. Without a record this does nothing, and
      // found answers 404 after it.
      await service.objects.remove(name);
      await dropFile(service, found(object).file);
      response.writeHead(204).end();
      return;
    default:
      throw new HttpError(405, 'INVALID_ARGUMENT', 'There is no such call.');
  }
}

function list(service: StorageService, { response, url, bucket, caller }: Call): void {
  const parameter = (name: string) => url.searchParams.get(name) || undefined;
  const prefix = parameter('prefix') ?? '';
  const from = parameter('pageToken');
  service.allow('list', prefix, caller);
  // A missing maxResults gives 1000, "0" and "abc" give 1, and 5000 gives 1000. The page token is
  // the next name without the prefix in base64url, "k.txt" as "ay50eHQ", so it fits only the same
  // prefix.
  const { objects, folders, next } = service.objects.list({
    prefix,
    delimiter: parameter('delimiter'),
    most: Math.min(Math.max(Number(parameter('maxResults') ?? 1000) || 1, 1), 1000),
    from: from && Buffer.from(from, 'base64url').toString('utf8'),
  });
  sendJson(response, {
    prefixes: folders,
    // The right to list is not the right to read: only the server's own code gets all details.
    items: objects.map((object) => (caller === 'admin' ? toWire(object, bucket) : { name: object.name, bucket })),
    nextPageToken: next && Buffer.from(next).toString('base64url'),
  });
}

function found(object: ObjectRecord | undefined): ObjectRecord {
  if (!object) throw new HttpError(404, 'NOT_FOUND', 'There is no such object.');
  return object;
}

function decode(part: string): string {
  try {
    return decodeURIComponent(part);
  } catch {
    throw new HttpError(400, 'INVALID_ARGUMENT', 'The address is not well formed.');
  }
}
