import type { Account } from './accounts';
import { applyActionCode } from './actions';
import { hashPassword } from './passwords';
import { refusal } from './refusal';
import {
  describeAccount,
  endSignIns,
  readEmail,
  readText,
  requireRecent,
  signedIn,
  type AuthService,
  type Operation,
} from './service';
import { readPassword } from './signIn';

export const lookup: Operation = async (service, body) => ({
  users: [describeAccount(signedIn(service, body).account)],
});

export const update: Operation = async (service, body) => {
  if (body.oobCode !== undefined) return applyActionCode(service, body);
  const { account, claims } = signedIn(service, body);
  const changes = readNames(body);
  const sensitive = Boolean(body.email) || Boolean(body.password);
  if (sensitive) requireRecent(claims);
  if (body.password) {
    changes.passwordHash = await hashPassword(readPassword(body));
    Object.assign(changes, endSignIns());
  }
  const changed = body.email ? await changeEmail(service, account, readEmail(body), changes) : changes;
  const result = await service.accounts.change(account.id, changed);
  // The client keeps its old tokens, which may just have ended, unless this answer brings new ones.
  const { sign_in_provider: provider } = claims.firebase;
  const tokens = await service.sessions.start(result, provider, body.password ? undefined : claims.auth_time);
  return { ...describeAccount(result), ...tokens };
};

export const remove: Operation = async (service, body) => {
  const { account, claims } = signedIn(service, body);
  requireRecent(claims);
  await removeAccount(service, account.id);
  return {};
};

export async function removeAccount(service: AuthService, id: string): Promise<void> {
  service.codes.end(id);
  await service.accounts.remove(id);
}

/** An empty text or null takes a name away; what is not sent stays. */
export function readNames(body: Record<string, unknown>): Partial<Account> {
  const names: Partial<Account> = {};
  if (body.displayName !== undefined) names.displayName = readText(body, 'displayName', 256) || undefined;
  if (body.photoUrl !== undefined) names.photoUrl = readText(body, 'photoUrl') || undefined;
  const dropped = Array.isArray(body.deleteAttribute) ? body.deleteAttribute : [];
  if (dropped.includes('DISPLAY_NAME')) names.displayName = undefined;
  if (dropped.includes('PHOTO_URL')) names.photoUrl = undefined;
  return names;
}

/** The old address gets a way back, in case somebody else changed it. */
async function changeEmail(
  service: AuthService,
  account: Account,
  email: string,
  changes: Partial<Account>,
): Promise<Partial<Account>> {
  if (email === account.email) return changes;
  if (service.accounts.byEmail(email)) throw refusal('EMAIL_EXISTS');
  if (account.email) {
    const code = await service.codes.create({ kind: 'RECOVER_EMAIL', account: account.id, email: account.email });
    service.sendMail({ kind: 'RECOVER_EMAIL', to: account.email, code });
  }
  return { ...changes, email, emailVerified: false };
}
