import type { IncomingMessage, ServerResponse } from 'node:http';
import { pipeline } from 'node:stream/promises';
import { HttpError } from '../http';
import { POLICIES, POLICY } from '../policies';
import { dispositionOf } from './details';
import type { Files } from './files';
import type { ObjectRecord } from './objects';

/** What a browser shows without running anything. */
const MEDIA =
  /^(image\/(png|jpeg|gif|webp|avif|bmp|heic|heif)|(video|audio)\/(mp4|mpeg|webm|ogg|quicktime|3gpp|aac|wav|x-wav|x-m4a|x-m4v))$/;

export async function sendObject(
  request: IncomingMessage,
  response: ServerResponse,
  object: ObjectRecord,
  files: Files,
): Promise<void> {
  const etag = `"${object.file}"`;
  response.setHeader('ETag', etag);
  response.setHeader('Accept-Ranges', 'bytes');
  response.setHeader('Cache-Control', object.cacheControl ?? 'private, max-age=0');
  presentAs(response, object.contentType);
  response.setHeader('Content-Disposition', dispositionOf(object));
  response.setHeader('X-Goog-Hash', `crc32c=${object.crc32c},md5=${object.md5Hash}`);
  if (request.headers['if-none-match'] === etag) {
    response.writeHead(304).end();
    return;
  }

  const range = readRange(request.headers.range, object.size);
  if (range === 'impossible') {
    response.setHeader('Content-Range', `bytes */${object.size}`);
    throw new HttpError(416, 'OUT_OF_RANGE', 'The file is shorter than that.');
  }
  const { start, end } = range ?? { start: 0, end: object.size - 1 };
  if (range) response.setHeader('Content-Range', `bytes ${start}-${end}/${object.size}`);
  response.writeHead(range ? 206 : 200, { 'Content-Length': end - start + 1 });
  if (request.method === 'HEAD' || object.size === 0) response.end();
  else await pipeline(files.read(object.file, { start, end }), response).catch(() => response.destroy());
}

function presentAs(response: ServerResponse, contentType: string): void {
  const type = contentType.replace(/;.*/, '').trim().toLowerCase();
  const isMedia = MEDIA.test(type);
  // Our pages run scripts of their own origin, and an uploaded one would come from there.
  const isScript = contentType.toLowerCase().includes('script');
  response.setHeader('Content-Type', isMedia ? type : isScript ? 'text/plain' : contentType);
  response.setHeader(POLICY, isMedia ? POLICIES.media : POLICIES.sealed);
}

/** Media players ask for parts. Several ranges at once are answered with the whole file, as the protocol allows. */
function readRange(
  header: string | undefined,
  size: number,
): { start: number; end: number } | 'impossible' | undefined {
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (from === '' && to === '') return undefined;
  const start = from === '' ? Math.max(0, size - Number(to)) : Number(from);
  const end = from === '' || to === '' ? size - 1 : Math.min(Number(to), size - 1);
  return start > end ? 'impossible' : { start, end };
}
