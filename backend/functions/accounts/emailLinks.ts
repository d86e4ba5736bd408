import { type CallableRequest, HttpsError, onCall } from 'firebase-functions/https';
import { actionMail, type LinkKind } from './actionMails';
import { refusal } from '../shared/callers';
import { accounts } from '../shared/firebase';
import { countCall, countUse } from '../shared/limits';
import { send } from '../outgoing/outbox';

interface LinkRequest {
  /** Of the account. */
  email: string;
  newEmail: string;
  action: keyof typeof ACTIONS;
}

const ACTIONS = {
  'reset-password': 'PASSWORD_RESET',
  'verify-email': 'VERIFY_EMAIL',
  'verify-change-email': 'VERIFY_AND_CHANGE_EMAIL',
} as const satisfies Record<string, LinkKind>;

/** So many seconds after a sign-in the address can be changed, as everywhere in Firebase. */
const RECENT = 300;
const MOST_FOR_ADDRESS = 5;
/** An office may have one address for everybody. */
const MOST_FOR_NETWORK = 100;

/** Sends the link with which somebody sets a new password or proves an e-mail address. */
export const createEmailLink = onCall(async ({ data, auth, rawRequest }) => {
  const request = readRequest(data);
  if (request.action !== 'reset-password') await requireOwnAddress(auth, request);

  const allowed = await countCall('emailLinksFrom', rawRequest, MOST_FOR_NETWORK);
  if (!allowed || !(await mayMailLink(request))) throw refusal('auth/too-many-requests');
  if (!(await mailLink(request))) throw new HttpsError('unavailable', 'mail-not-sent');
});

/** Has somebody prove the address of their account, unless they were asked too often. */
export async function mailProof(email: string): Promise<void> {
  const request: LinkRequest = { email, newEmail: email, action: 'verify-email' };
  if (await mayMailLink(request)) await mailLink(request);
}

const receiverOf = ({ email, newEmail, action }: LinkRequest) => (action === 'reset-password' ? email : newEmail);

const mayMailLink = (request: LinkRequest) => countUse('emailLinksTo', receiverOf(request), MOST_FOR_ADDRESS);

async function mailLink(request: LinkRequest): Promise<boolean> {
  const code = await createCode(request);
  const { key, ...mail } = actionMail(ACTIONS[request.action], receiverOf(request), code);
  return send(key, mail);
}

function readRequest(data: unknown): LinkRequest {
  const input: Partial<Record<keyof LinkRequest, unknown>> = typeof data === 'object' && data !== null ? data : {};
  const { email, newEmail, action } = input;
  if (typeof action !== 'string' || !isAction(action)) throw new HttpsError('invalid-argument', 'invalid-action');
  if (typeof email !== 'string' || typeof (newEmail ?? '') !== 'string') throw refusal('auth/invalid-email');
  const request = { email: email.trim(), newEmail: String(newEmail ?? '').trim(), action };
  // Written in other letters, the address is still the same and needs no change.
  const isChange = action !== 'verify-change-email' || request.email.toLowerCase() !== request.newEmail.toLowerCase();
  return isChange ? request : { ...request, action: 'verify-email' };
}

const isAction = (text: string): text is LinkRequest['action'] => Object.hasOwn(ACTIONS, text);

async function requireOwnAddress(
  auth: CallableRequest['auth'],
  { email, newEmail, action }: LinkRequest,
): Promise<void> {
  if (!auth) throw refusal('auth/no-current-user');
  const { email: stored = '' } = await accounts.getUser(auth.uid);
  const isOwn = (address: string) => address.toLowerCase() === stored.toLowerCase();
  if (!isOwn(email) || (action === 'verify-email' && !isOwn(newEmail))) throw refusal('auth/user-mismatch');
  const isRecent = Date.now() / 1000 - auth.token.auth_time <= RECENT;
  // Whoever found a phone must not take the account over with it.
  if (action === 'verify-change-email' && !isRecent) throw refusal('auth/requires-recent-login');
}

async function createCode({ email, newEmail, action }: LinkRequest): Promise<string> {
  const create = {
    'reset-password': () => accounts.generatePasswordResetLink(email),
    'verify-email': () => accounts.generateEmailVerificationLink(email),
    'verify-change-email': () => accounts.generateVerifyAndChangeEmailLink(email, newEmail),
  };
  try {
    const link = new URL(await create[action]());
    return link.searchParams.get('oobCode') ?? '';
  } catch (error) {
    const code = error instanceof Error && 'code' in error ? String(error.code) : '';
    if (!code.startsWith('auth/')) throw error;
    throw refusal(KNOWN_TO_APP[code] ?? code);
  }
}

/** The app has texts for the codes of the client's library, which calls two things by other names. */
const KNOWN_TO_APP: Readonly<Record<string, string>> = {
  'auth/email-not-found': 'auth/user-not-found',
  'auth/invalid-new-email': 'auth/invalid-email',
};
