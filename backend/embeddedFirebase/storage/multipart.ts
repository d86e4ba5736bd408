import type { IncomingMessage } from 'node:http';
import { HttpError, isRecord, parseJson, piecesOf } from '../http';

/** A body of two parts: the details as JSON, then the bytes of the file, which are passed on as they come. */
export interface Multipart {
  details: Record<string, unknown>;
  contentType: string | undefined;
  /** Bytes to come, when the request tells its length. */
  size: number | undefined;
  data: AsyncIterable<Buffer>;
}

const LONGEST_HEAD = 65_536;
const LINE = '\r\n';

export async function readMultipart(request: IncomingMessage): Promise<Multipart> {
  const boundary = /boundary="?([^";]+)/.exec(request.headers['content-type'] ?? '')?.[1];
  if (!boundary) throw malformed();
  const chunks: AsyncIterator<Buffer> = piecesOf(request);
  const separator = `${LINE}--${boundary}`;

  let start = Buffer.alloc(0);
  let parts: { json: string; head: string; size: number } | undefined;
  while (!parts) {
    const { value, done } = await chunks.next();
    if (done || start.length > LONGEST_HEAD) throw malformed();
    start = Buffer.concat([start, value]);
    parts = splitHead(start, separator);
  }
  const details = parseJson(parts.json);
  if (!isRecord(details)) throw malformed();
  const contentType = /^content-type:\s*(.+)$/im.exec(parts.head)?.[1]?.trim();
  const closing = `${separator}--`;
  const length = request.headers['content-length'];
  return {
    details,
    contentType,
    size: length === undefined ? undefined : Number(length) - parts.size - closing.length,
    data: untilEnd(start.subarray(parts.size), chunks, closing),
  };
}

/** Nothing until the whole first part and the header of the second are there. */
function splitHead(start: Buffer, separator: string): { json: string; head: string; size: number } | undefined {
  const gap = LINE + LINE;
  const json = start.indexOf(gap);
  const jsonEnd = start.indexOf(separator, json + gap.length);
  const headEnd = start.indexOf(gap, jsonEnd + separator.length);
  if (json < 0 || jsonEnd < 0 || headEnd < 0) return undefined;
  return {
    json: start.toString('utf8', json + gap.length, jsonEnd),
    head: start.toString('utf8', jsonEnd + separator.length, headEnd),
    size: headEnd + gap.length,
  };
}

/** Holds back as many bytes as the closing line can have, and checks at the end that it came. */
async function* untilEnd(first: Buffer, chunks: AsyncIterator<Buffer>, closing: string): AsyncIterable<Buffer> {
  const held = closing.length + LINE.length;
  let rest = first;
  for (;;) {
    if (rest.length > held) {
      yield rest.subarray(0, rest.length - held);
      rest = rest.subarray(rest.length - held);
    }
    const { value, done } = await chunks.next();
    if (done) break;
    rest = Buffer.concat([rest, value]);
  }
  const end = rest.lastIndexOf(closing);
  if (end < 0) throw malformed();
  if (end > 0) yield rest.subarray(0, end);
}

const malformed = () => new HttpError(400, 'INVALID_ARGUMENT', 'The upload is not complete or not well formed.');
