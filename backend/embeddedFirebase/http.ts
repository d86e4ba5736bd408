import type { IncomingMessage, ServerResponse } from 'node:http';
import { setImmediate } from 'node:timers/promises';
import { isManageable, LARGEST_REQUEST } from './callers/shape';
import { awaitTurn, shareOf } from './callers/shares';

/** Answers with Google's error form; `status` is the canonical name, as NOT_FOUND. */
export class HttpError extends Error {
  constructor(
    readonly code: number,
    readonly status: string,
    message: string,
    readonly details?: unknown,
  ) {
    super(message);
  }
}

export const tooLarge = () => new HttpError(413, 'RESOURCE_EXHAUSTED', 'The request is too large.');

/** In bytes. Of a longer body, one piece is read in each turn of the event loop: Node itself would take megabytes. */
const LONG_BODY = 128 * 1024;

/** In bytes, on average over so many. Whole packets are longer, and each piece costs some 200 bytes and its share of the time. */
const SHORTEST_PIECE = 100;
const MANY_PIECES = 1000;

/** A body as it comes. Who cuts it into crumbs loses the connection. */
export async function* piecesOf(request: IncomingMessage): AsyncGenerator<Buffer, undefined> {
  let [size, count] = [0, 0];
  // Without destroying the request, so that a refusal still reaches the caller.
  for await (const piece of request.iterator({ destroyOnReturn: false })) {
    size += piece.length;
    if (++count > MANY_PIECES && size < SHORTEST_PIECE * count) {
      request.socket.destroy();
      throw tooLarge();
    }
    yield piece;
  }
}

export async function readBody(request: IncomingMessage, limit = LARGEST_REQUEST): Promise<Buffer> {
  if (Number(request.headers['content-length'] ?? 0) > limit) throw tooLarge();
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of piecesOf(request)) {
    size += chunk.length;
    if (size > limit) throw tooLarge();
    chunks.push(chunk);
    shareOf(request)?.hold(size);
    if (size > LONG_BODY) await setImmediate();
  }
  return Buffer.concat(chunks);
}

/** The body as a JSON object; an empty body is an empty object. */
export async function readJson(request: IncomingMessage, limit?: number): Promise<Record<string, unknown>> {
  const bytes = await readBody(request, limit);
  return awaitTurn(shareOf(request), bytes.length, () => parseBody(bytes));
}

export function parseBody(bytes: Buffer): Record<string, unknown> {
  const body = parseJson(bytes.toString('utf8') || '{}');
  if (!isRecord(body)) throw new HttpError(400, 'INVALID_ARGUMENT', 'The body must be a JSON object.');
  return body;
}

export function parseJson(text: string): unknown {
  if (!isManageable(text)) throw tooLarge();
  try {
    return JSON.parse(text);
  } catch {
    throw new HttpError(400, 'INVALID_ARGUMENT', 'The body is not valid JSON.');
  }
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function sendJson(response: ServerResponse, body: unknown, code = 200): void {
  sendJsonText(response, JSON.stringify(body), code);
}

export function sendJsonText(response: ServerResponse, text: string, code = 200): void {
  response.writeHead(code, {
    'Content-Type': 'application/json; charset=utf-8',
    'Content-Length': Buffer.byteLength(text),
  });
  response.end(text);
}

/** What the caller did wrong is told; what went wrong here is logged and stays here. */
export function sendError(response: ServerResponse, error: unknown): void {
  const isKnown = error instanceof HttpError;
  if (!isKnown) console.error(error);
  if (response.headersSent) {
    response.destroy();
    return;
  }
  if (!isKnown) {
    sendFailure(response, 500, 'Internal error.');
    return;
  }
  const { code, status, message, details } = error;
  sendJson(response, { error: { code, message, status, ...(details === undefined ? {} : { details }) } }, code);
}

/**
 * For what is no answer to the call. The sign-in SDK takes every error in JSON for the end of a sign-in, and any other for a
 * lost line.
 */
export function sendFailure(response: ServerResponse, code: number, message: string): void {
  response.writeHead(code, { 'Content-Type': 'text/plain; charset=utf-8' }).end(message);
}

export function bearer({ headers }: IncomingMessage): string | undefined {
  return /^(?:Bearer|Firebase) (.+)$/.exec(headers.authorization ?? '')?.[1];
}
