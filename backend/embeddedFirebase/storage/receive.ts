/*
 * Takes in the bytes of files in three ways: one multipart request, pieces under an upload id, and
 * the two steps of server code. Each checks the name and details, appends the bytes to a new file
 * and ends in keepUpload, which makes that file an object. What must last between requests lies in
 * the Upload record found by its id, where a set result means that the upload is finished.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Caller, StoredObject } from '../contracts';
import { HttpError, piecesOf, readJson, sendJson } from '../http';
import { LONGEST_DETAILS, readDetails, toWire, withDetails, type Details } from './details';
import { readMultipart } from './multipart';
import { admitUpload, checkName, countBytes, keepUpload, type StorageService } from './service';
import type { Upload, Uploads } from './uploads';

export interface Call {
  request: IncomingMessage;
  response: ServerResponse;
  url: URL;
  bucket: string;
  caller: Caller;
}

/** The whole file in one request, after its details. */
export async function receiveWhole(service: StorageService, call: Call): Promise<void> {
  // Returns once the details and the second part's header are there, so name, size and rights are
  // checked before the rest of the file is read.
  const { details: body, contentType, size, data } = await readMultipart(call.request);
  const name = checkName(call.url.searchParams.get('name') ?? String(body.name ?? ''));
  const details = readDetails({ contentType, ...body });
  if (call.caller !== 'admin') {
    if (size === undefined) throw new HttpError(411, 'INVALID_ARGUMENT', 'The request must tell its length.');
    admitUpload(service, announced(name, size, details), call.caller);
  }
  const file = await service.files.create();
  try {
    await file.append(countBytes(data, call.caller), service.largest, service.isStranger(call.caller));
  } catch (error) {
    // A used-up quota or a body that breaks off ends here, and the partial file goes. keepUpload
    // stands outside the try because it drops the file itself when the rules refuse.
    await file.discard();
    throw error;
  }
  sendJson(call.response, toWire(await keepUpload(service, name, call.caller, details, file), call.bucket));
}

/** An upload in pieces: the command in a header says which step this is. */
export async function receivePiece(service: StorageService, uploads: Uploads, call: Call): Promise<void> {
  const { request, response, url } = call;
  const command = String(request.headers['x-goog-upload-command']);
  if (command === 'start') return startPieces(service, uploads, call);

  const id = url.searchParams.get('upload_id') ?? '';
  const upload = uploads.find(id);
  // Its client has given it up, though the connection may seem alive here for minutes.
  while (upload.piece) {
    // Ends the reading of the older piece so that its promise settles. This is a loop and not an
    // if, because another waiting request may have begun its own piece by then.
    upload.piece.request.socket.destroy();
    await upload.piece.taken.catch(() => {});
  }
  if (command === 'cancel') {
    await uploads.discard(id);
    response.setHeader('X-Goog-Upload-Status', 'cancelled');
    return sendJson(response, {});
  }
  // Once there is a result, a repeated command changes nothing and gets the same final answer.
  if (command !== 'query' && !upload.result) {
    upload.piece = { request, taken: takePiece(service, upload, request, command) };
    try {
      await upload.piece.taken;
    } finally {
      // Must be cleared on failure too, or the loop above would wait on a settled promise for
      // ever.
      upload.piece = undefined;
      // It may have taken minutes.
      upload.usedAt = Date.now();
    }
  }
  response.setHeader('X-Goog-Upload-Status', upload.result ? 'final' : 'active');
  response.setHeader('X-Goog-Upload-Size-Received', String(upload.file.size));
  sendJson(response, upload.result ? toWire(upload.result, call.bucket) : {});
}

async function takePiece(
  service: StorageService,
  upload: Upload,
  request: IncomingMessage,
  command: string,
): Promise<void> {
  const { file, name, caller, details, size } = upload;
  if (command.includes('upload')) {
    // A part of the piece may be here from a connection that broke. By this code the client asks where to go on.
    if (Number(request.headers['x-goog-upload-offset']) !== file.size) {
      // With 100,000 bytes here and an offset of 0 nothing is appended; the client can ask with
      // "query" and go on at 100,000. A missing offset is NaN and ends here too.
      throw new HttpError(503, 'UNAVAILABLE', `The upload stands at byte ${file.size}.`);
    }
    const data = countBytes(piecesOf(request), caller);
    await file.append(data, size, service.isStranger(caller));
  }
  if (command.includes('finalize')) upload.result = await keepUpload(service, name, caller, details, file);
}

async function startPieces(service: StorageService, uploads: Uploads, call: Call): Promise<void> {
  const { request, response, url, bucket, caller } = call;
  const name = checkName(url.searchParams.get('name'));
  const size = Number(request.headers['x-goog-upload-header-content-length'] ?? service.largest);
  const contentType = request.headers['x-goog-upload-header-content-type']?.toString();
  const details = readDetails({ contentType, ...(await readJson(request, LONGEST_DETAILS)) });
  // Comes before start, so a refused upload opens no file.
  admitUpload(service, announced(name, size, details), caller);
  const query = new URLSearchParams({ name, upload_id: await uploads.start({ name, caller, details, size }) });
  response.setHeader('X-Goog-Upload-Status', 'active');
  response.setHeader(
    'X-Goog-Upload-URL',
    `${service.addressFor(request)}/v0/b/${encodeURIComponent(bucket)}/o?${query}`,
  );
  sendJson(response, {});
}

/** Google's library for servers asks for an address and then sends the whole file there. */
export async function receiveFromServer(service: StorageService, uploads: Uploads, call: Call): Promise<void> {
  const { request, response, url, bucket, caller } = call;
  // There is no admitUpload on this way: handle lets only the admin in, and keepUpload still
  // checks the size.
  if (request.method === 'POST') {
    const name = checkName(url.searchParams.get('name'));
    const contentType = request.headers['x-upload-content-type']?.toString();
    const details = readDetails({ contentType, ...(await readJson(request, LONGEST_DETAILS)) });
    const id = await uploads.start({ name, caller, details, size: service.largest });
    response.setHeader('Location', `${service.addressFor(request)}${url.pathname}?upload_id=${id}`);
    return sendJson(response, {});
  }
  const upload = uploads.find(url.searchParams.get('upload_id') ?? '');
  // The request is not destroyed if append stops early, so the error can still be answered on its
  // connection.
  await upload.file.append(request.iterator({ destroyOnReturn: false }), upload.size);
  upload.result = await keepUpload(service, upload.name, caller, upload.details, upload.file);
  sendJson(response, toWire(upload.result, bucket));
}

/** What the object will be, as far as the rules can judge before the bytes are here. */
function announced(name: string, size: number, details: Details): StoredObject {
  // The size may be computed from the content length, so too short a length turns negative and is
  // refused, as are NaN and fractions.
  if (!Number.isSafeInteger(size) || size < 0) throw new HttpError(400, 'INVALID_ARGUMENT', 'The size is no number.');
  return withDetails({ name, size, contentType: 'application/octet-stream', metadata: {} }, details);
}
