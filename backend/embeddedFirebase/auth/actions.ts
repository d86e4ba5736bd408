import { createLimit } from '../limits';
import type { Account } from './accounts';
import type { CodeKind } from './codes';
import { hashPassword } from './passwords';
import { refusal } from './refusal';
import {
  endSignIns,
  limitAddress,
  readEmail,
  readText,
  requireRecent,
  signedIn,
  type ActionMail,
  type AuthService,
  type Body,
  type Operation,
} from './service';

const mailsPerAccount = createLimit(5, 60);

/** Asks for an e-mail with a link. Only a forgotten password needs no sign-in. */
export const sendOobCode: Operation = async (service, body, address) => {
  limitAddress(address);
  const account = body.requestType === 'PASSWORD_RESET' ? findByEmail(service, body) : findRecent(service, body);
  if (!mailsPerAccount.use(account.id)) throw refusal('TOO_MANY_ATTEMPTS_TRY_LATER');
  service.sendMail(await createActionCode(service, account, body));
  return { email: account.email };
};

export async function createActionCode(service: AuthService, account: Account, body: Body): Promise<ActionMail> {
  const kind = REQUESTED.find((known) => known === body.requestType);
  if (!kind) throw refusal('INVALID_REQ_TYPE');
  if (!account.email) throw refusal('MISSING_EMAIL');
  const newEmail = kind === 'VERIFY_AND_CHANGE_EMAIL' ? readEmail(body, 'newEmail') : undefined;
  if (newEmail && service.accounts.byEmail(newEmail)) throw refusal('EMAIL_EXISTS');
  const code = await service.codes.create({ kind, account: account.id, email: account.email, newEmail });
  return { kind, to: newEmail ?? account.email, code };
}

const REQUESTED: readonly CodeKind[] = ['PASSWORD_RESET', 'VERIFY_EMAIL', 'VERIFY_AND_CHANGE_EMAIL'];

/** Without a new password only tells what the code is for, and leaves it usable. */
export const resetPassword: Operation = async (service, body, address) => {
  limitAddress(address);
  const secret = readText(body, 'oobCode') ?? '';
  const { kind, email, newEmail } = service.codes.read(secret);
  if (body.newPassword) {
    if (kind !== 'PASSWORD_RESET') throw refusal('INVALID_OOB_CODE');
    const passwordHash = await hashPassword(readText(body, 'newPassword', 4096) ?? '');
    const { account } = service.codes.take(secret);
    await service.accounts.change(account, { passwordHash, emailVerified: true, ...endSignIns() });
  }
  return { email, newEmail, requestType: kind };
};

/** Does what the link in an e-mail promised, except for a new password. */
export async function applyActionCode(service: AuthService, body: Body): Promise<object> {
  const secret = readText(body, 'oobCode') ?? '';
  const { kind, account: id, email, newEmail } = service.codes.read(secret);
  const current = service.accounts.get(id);
  // A link that was written for an address which the account no longer has must not verify the present one.
  if (!current || kind === 'PASSWORD_RESET' || (kind !== 'RECOVER_EMAIL' && current.email !== email)) {
    throw refusal('INVALID_OOB_CODE');
  }
  const next = newEmail ?? email;
  if ((service.accounts.byEmail(next)?.id ?? id) !== id) throw refusal('EMAIL_EXISTS');
  service.codes.take(secret);
  const ended = kind === 'RECOVER_EMAIL' ? endSignIns() : {};
  await service.accounts.change(id, { email: next, emailVerified: true, ...ended });
  return { localId: id, email: next, emailVerified: true, requestType: kind };
}

function findByEmail(service: AuthService, body: Body): Account {
  const account = service.accounts.byEmail(readEmail(body));
  if (!account) throw refusal('EMAIL_NOT_FOUND');
  return account;
}

function findRecent(service: AuthService, body: Body): Account {
  const { account, claims } = signedIn(service, body);
  if (body.requestType === 'VERIFY_AND_CHANGE_EMAIL') requireRecent(claims);
  return account;
}
