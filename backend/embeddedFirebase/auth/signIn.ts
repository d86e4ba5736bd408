import { lineOf } from '@/domain/platform/networks';
import { createLimit } from '../limits';
import { signInMethods } from './accounts';
import { checkPassword, hashPassword } from './passwords';
import { refusal } from './refusal';
import { describeAccount, limitAddress, readEmail, readText, signIn, type Operation } from './service';

const passwordTries = createLimit(10, 15);
/** The room for accounts is for thousands, and an ordinary line has so many networks that each could make some. */
const newAccounts = createLimit(1000, 24 * 60);

export const signUp: Operation = async (service, body, address) => {
  limitAddress(address);
  if (body.idToken !== undefined || body.email === undefined) throw refusal('OPERATION_NOT_ALLOWED');
  const email = readEmail(body);
  if (service.accounts.byEmail(email)) throw refusal('EMAIL_EXISTS');
  if (address && !newAccounts.use(lineOf(address))) throw refusal('TOO_MANY_ATTEMPTS_TRY_LATER');
  const passwordHash = await hashPassword(readPassword(body), { address });
  const account = await service.accounts.create({ email, passwordHash, displayName: readText(body, 'displayName') });
  return { ...(await service.sessions.start(account, 'password')), email };
};

export const signInWithPassword: Operation = async (service, body, address) => {
  limitAddress(address);
  const email = readEmail(body);
  const password = readPassword(body);
  const account = service.accounts.byEmail(email);
  if (!account) throw refusal('EMAIL_NOT_FOUND');
  // Whoever has set a new password may use it at once, everywhere, however often the old one was tried.
  const who = `${account.id} ${account.validSince} ${address ?? ''}`;
  if (!passwordTries.use(who)) throw refusal('TOO_MANY_ATTEMPTS_TRY_LATER');
  const asker = { address, account: account.id };
  if (!account.passwordHash || !(await checkPassword(password, account.passwordHash, asker)))
    throw refusal('INVALID_PASSWORD');
  // That took a while, in which somebody may have set another.
  if (service.accounts.get(account.id)?.passwordHash !== account.passwordHash) throw refusal('INVALID_PASSWORD');
  passwordTries.clear(who);
  return { ...(await signIn(service, account, 'password')), ...describeAccount(account), registered: true };
};

/** Tells how an address can sign in. */
export const createAuthUri: Operation = async (service, body, address) => {
  limitAddress(address);
  const account = service.accounts.byEmail(readEmail(body, 'identifier'));
  return { registered: Boolean(account), signinMethods: account ? signInMethods(account) : [] };
};

export function readPassword(body: Record<string, unknown>, name = 'password'): string {
  const password = readText(body, name, 4096);
  if (!password) throw refusal('MISSING_PASSWORD');
  return password;
}
