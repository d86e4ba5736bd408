import type { Account } from './accounts';
import { applyActionCode, offerWayBack } from './actions';
import { hashPassword } from './passwords';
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

export const update: Operation = async (service, body, address) => {
  if (body.oobCode !== undefined) return applyActionCode(service, body);
  const { account, claims } = signedIn(service, body);
  const changes = readNames(body);
  const sensitive = Boolean(body.email) || Boolean(body.password);
  if (sensitive) requireRecent(claims);
  if (body.password) {
    changes.passwordHash = await hashPassword(readPassword(body), { address, account: account.id });
    // That took a while, in which the sign-in may have ended.
    Object.assign(changes, endSignIns(service, signedIn(service, body).account));
  }
  const email = body.email ? readEmail(body) : account.email;
  if (email !== account.email) Object.assign(changes, { email, emailVerified: false });
  const [result] = await Promise.all([
    service.accounts.change(account.id, changes),
    // In the same moment: another tab may just be renewing this sign-in.
    body.password ? service.sessions.keep(claims) : undefined,
  ]);
  if (email !== account.email) await offerWayBack(service, account);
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
