import type { IncomingMessage, ServerResponse } from 'node:http';
import { weighWrites } from '../../callers/shape';
import { awaitTurn, shareOf } from '../../callers/shares';
import { parseBody, readBody, sendJson } from '../../http';
import { invalid } from '../errors';
import type { Service } from './service';

const address = /^\/v1\/(projects\/[^/]+\/databases\/[^/]+\/documents(?:\/.+)?):([A-Za-z]+)$/;

/** Single calls over HTTP, with which the SDK runs transactions and counts. Answers whether the request was one. */
export async function answerRest(
  { call, callerOf }: Service,
  request: IncomingMessage,
  response: ServerResponse,
  { pathname }: URL,
): Promise<boolean> {
  const match = address.exec(pathname);
  if (!match) return false;
  const caller = callerOf({ authorization: request.headers.authorization, socket: request.socket });
  const share = shareOf(request);
  share?.belongsTo(caller);
  const [body, parent] = [await readBody(request), decode(match[1] ?? '')];
  // What waits for its turn is kept as bytes: many parsed ones would fill the memory.
  const weight = await awaitTurn(share, body.length, () => weighWrites(parseBody(body), body.length));
  const answer = await awaitTurn(share, weight, () => call(match[2] ?? '', { ...parseBody(body), parent }, caller));
  await awaitTurn(share, 0, () => sendJson(response, answer));
  share?.hold(response.writableLength);
  return true;
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    throw invalid(`"${text}" is not an address.`);
  }
}
