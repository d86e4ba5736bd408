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

/** By account, and by the address that gets them: accounts cost nothing. */
const mails = createLimit(5, 60);
const mailsAfterChange = createLimit(3, 24 * 60);

/** Asks for an e-mail with a link. Only a forgotten password needs no sign-in. */
export const sendOobCode: Operation = async (service, body, address) => {
  limitAddress(address);
  const account = body.requestType === 'PASSWORD_RESET' ? findByEmail(service, body) : findRecent(service, body);
  const { email, newEmail } = readRequest(service, account, body);
  if (!mails.use(account.id) || !mails.use(newEmail ?? email)) throw refusal('TOO_MANY_ATTEMPTS_TRY_LATER');
  service.sendMail(await createActionCode(service, account, body));
  return { email };
};

export async function createActionCode(service: AuthService, account: Account, body: Body): Promise<ActionMail> {
  const request = readRequest(service, account, body);
  const code = await service.codes.create({ ...request, account: account.id });
  return { kind: request.kind, to: request.newEmail ?? request.email, code };
}

function readRequest({ accounts }: AuthService, account: Account, body: Body) {
  const kind = REQUESTED.find((known) => known === body.requestType);
  if (!kind) throw refusal('INVALID_REQ_TYPE');
  if (!account.email) throw refusal('MISSING_EMAIL');
  const newEmail = kind === 'VERIFY_AND_CHANGE_EMAIL' ? readEmail(body, 'newEmail') : undefined;
  if (newEmail && accounts.byEmail(newEmail)) throw refusal('EMAIL_EXISTS');
  return { kind, email: account.email, newEmail };
}

const REQUESTED: readonly CodeKind[] = ['PASSWORD_RESET', 'VERIFY_EMAIL', 'VERIFY_AND_CHANGE_EMAIL'];

/** Without a new password only tells what the code is for, and leaves it usable. */
export const resetPassword: Operation = async (service, body, address) => {
  limitAddress(address);
  const secret = readText(body, 'oobCode') ?? '';
  const { kind, email, newEmail, account: owner } = readCode(service, secret);
  if (body.newPassword) {
    if (kind !== 'PASSWORD_RESET') throw refusal('INVALID_OOB_CODE');
    const passwordHash = await hashPassword(readText(body, 'newPassword', 4096) ?? '', {
      address,
      account: owner.id,
    });
    // That took a while, in which the code or the address may have been used up.
    const { account } = readCode(service, secret);
    service.codes.take(secret);
    await service.accounts.change(account.id, { passwordHash, emailVerified: true, ...endSignIns(service, account) });
  }
  return { email, newEmail, requestType: kind };
};

/** Does what the link in an e-mail promised, except for a new password. */
export async function applyActionCode(service: AuthService, body: Body): Promise<object> {
  const secret = readText(body, 'oobCode') ?? '';
  const { kind, account, email, newEmail } = readCode(service, secret);
  if (kind === 'PASSWORD_RESET') throw refusal('INVALID_OOB_CODE');
  const { id } = account;
  const next = newEmail ?? email;
  if ((service.accounts.byEmail(next)?.id ?? id) !== id) throw refusal('EMAIL_EXISTS');
  service.codes.take(secret);
  const ended = kind === 'RECOVER_EMAIL' ? endSignIns(service, account) : {};
  await service.accounts.change(id, { email: next, emailVerified: true, ...ended });
  if (kind === 'VERIFY_AND_CHANGE_EMAIL') await offerWayBack(service, account);
  return { localId: id, email: next, emailVerified: true, requestType: kind };
}

/** A code proves only the address that it was sent to. Once the account has another, it is worth nothing. */
function readCode({ codes, accounts }: AuthService, secret: string) {
  const code = codes.read(secret);
  const account = accounts.get(code.account);
  if (!account || (code.kind !== 'RECOVER_EMAIL' && account.email !== code.email)) throw refusal('INVALID_OOB_CODE');
  return { ...code, account };
}

/**
 * After a change, the address before hears of it, in case somebody else made it. One that was never proven may be a
 * stranger's, who must not get the account.
 */
export async function offerWayBack(service: AuthService, { id, email, emailVerified }: Account): Promise<void> {
  if (!email || !emailVerified || !mailsAfterChange.use(email)) return;
  const code = await service.codes.create({ kind: 'RECOVER_EMAIL', account: id, email });
  service.sendMail({ kind: 'RECOVER_EMAIL', to: email, code });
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
