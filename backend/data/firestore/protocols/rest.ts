/*
 * Turns an HTTP request into one call of the service: the path gives the method and the parent,
 * the body the other fields, and the result goes back as JSON.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { readJson, sendJson } from '../../http';
import { invalid } from '../errors';
import type { Service } from './service';

/**
 * The last colon splits off the method, so earlier ones stay in the parent:
 * ".../documents/a:b:commit" gives ".../documents/a:b" and "commit".
 */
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
  // `parent` comes last so that the path wins over a field of that name in the body.
  const message = { ...(await readJson(request)), parent: decode(match[1] ?? '') };
  sendJson(response, await call(match[2] ?? '', message, caller));
  return true;
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    throw invalid(`"${text}" is not an address.`);
  }
}
