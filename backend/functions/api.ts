import { createHash, timingSafeEqual } from 'node:crypto';
import { networkOf } from '@/domain/platform/networks';
import { HttpsError, onRequest, type Request } from 'firebase-functions/https';
import { readSettings } from '../settings';
import { emailCompanies } from './companies/emailCompanies';
import { exportPayPeriod } from './documents/exportPayPeriod';
import type { Asker } from './documents/pace';
import { downloadInvoice, sendInvoice } from './documents/sendInvoice';
import { claimNumber } from './invoices/claimNumber';
import { type Fields, fieldsOf } from './shared/input';
import { refusal } from './shared/callers';
import { accounts } from './shared/firebase';
import { countCall, countUse } from './shared/limits';

type Route = (body: Fields, request: Request) => Promise<object>;

const ROUTES: Readonly<Record<string, Route>> = {
  '/api/v1/workDays/exportPayPeriod': signedIn(exportPayPeriod),
  '/api/v1/invoices/number': signedIn(claimNumber),
  '/api/v1/invoices/send': signedIn(sendInvoice),
  '/api/v1/invoices/download': signedIn(downloadInvoice),
  '/api/v1/admin/emailCompanies': signedIn(emailCompanies),
  '/api/v1/admin/verify_dev': verifyDeveloper,
};

/** The plain HTTP calls of the app: JSON in, JSON out. The largest report takes some hundred MB and half a minute. */
export const api = onRequest(
  { memory: '1GiB', concurrency: 4, timeoutSeconds: 120, cors: true },
  async (request, response) => {
    const route = request.method === 'POST' && Object.hasOwn(ROUTES, request.path) ? ROUTES[request.path] : undefined;
    if (!route) {
      response.status(404).json({ error: 'not-found' });
      return;
    }
    try {
      response.json(await route(fieldsOf(request.body), request));
    } catch (error) {
      if (!(error instanceof HttpsError)) throw error;
      response.status(error.httpErrorCode.status).json({ error: error.message });
    }
  },
);

/** Enough for whoever writes a month's invoices, or everybody's report, at one go. */
const MOST_CALLS = 200;

/** A call for whoever shows a valid token, so many times an hour. */
function signedIn(answer: (body: Fields, uid: string, asker: Asker) => Promise<object>): Route {
  return async (body, { headers, path, ip = '', socket }) => {
    const token = /^Bearer (\S+)$/.exec(headers.authorization ?? '')?.[1] ?? '';
    const { uid, email_verified: isProven = false } = await accounts.verifyIdToken(token).catch(() => {
      throw refusal('unauthenticated', 'unauthenticated');
    });
    if (!(await countUse('calls', `${uid} ${path}`, MOST_CALLS)))
      throw refusal('too-many-requests', 'resource-exhausted');
    const asker = { uid, address: networkOf(ip), isProven, hasLeft: () => socket.destroyed };
    return answer(body, uid, asker);
  };
}

const MOST_TRIES = 10;

/** Whether this is the passcode that opens test builds. */
async function verifyDeveloper({ code }: Fields, request: Request): Promise<object> {
  const { DEV_PASSCODE } = readSettings();
  if (!(await countCall('passcodes', request, MOST_TRIES))) {
    throw new HttpsError('resource-exhausted', 'too-many-requests');
  }
  return { verified: DEV_PASSCODE !== '' && typeof code === 'string' && isSame(code, DEV_PASSCODE) };
}

/** Takes the same time however much of the text is right. */
function isSame(one: string, other: string): boolean {
  const digest = (text: string) => createHash('sha256').update(text).digest();
  return timingSafeEqual(digest(one), digest(other));
}
