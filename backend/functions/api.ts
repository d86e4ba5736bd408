import { createHash, timingSafeEqual } from 'node:crypto';
import { HttpsError, onRequest, type Request } from 'firebase-functions/https';
import { readSettings } from '../settings';
import { countUse, isThisMachine } from './shared/limits';

type Route = (body: Record<string, unknown>, request: Request) => Promise<object>;

const ROUTES: Readonly<Record<string, Route>> = {
  '/api/v1/admin/verify_dev': verifyDeveloper,
};

/** The plain HTTP calls of the app: JSON in, JSON out. */
export const api = onRequest(async (request, response) => {
  const route = request.method === 'POST' && Object.hasOwn(ROUTES, request.path) ? ROUTES[request.path] : undefined;
  if (!route) {
    response.status(404).json({ error: 'not-found' });
    return;
  }
  const body: unknown = request.body;
  try {
    response.json(await route(typeof body === 'object' && body !== null ? { ...body } : {}, request));
  } catch (error) {
    if (!(error instanceof HttpsError)) throw error;
    response.status(error.httpErrorCode.status).json({ error: error.message });
  }
});

const MOST_TRIES = 10;

/** Whether this is the passcode that opens test builds. */
async function verifyDeveloper({ code }: Record<string, unknown>, { ip = '' }: Request): Promise<object> {
  const { DEV_PASSCODE } = readSettings();
  if (!isThisMachine(ip) && !(await countUse('passcodes', ip, MOST_TRIES))) {
    throw new HttpsError('resource-exhausted', 'too-many-requests');
  }
  return { verified: DEV_PASSCODE !== '' && typeof code === 'string' && isSame(code, DEV_PASSCODE) };
}

/** Takes the same time however much of the text is right. */
function isSame(one: string, other: string): boolean {
  const digest = (text: string) => createHash('sha256').update(text).digest();
  return timingSafeEqual(digest(one), digest(other));
}
