import type { Claims } from '../contracts';
import { createLimit } from '../limits';
import type { Account, Accounts } from './accounts';
import type { CodeKind, Codes } from './codes';
import { refusal } from './refusal';
import type { Sessions, SessionTokens } from './sessions';
import type { Tokens } from './tokens';

/** What all operations share. */
export interface AuthService {
  accounts: Accounts;
  sessions: Sessions;
  codes: Codes;
  tokens: Tokens;
  /** Whether anybody may sign in as a made-up Google or Apple account. */
  testAccounts: boolean;
  sendMail(mail: ActionMail): void;
  /** Address of the page that uses a code. */
  actionLink(code: string): string;
}

export interface ActionMail {
  kind: CodeKind;
  to: string;
  code: string;
}

/** `address` is the caller's network address; nothing for this machine itself, which has no limit. */
export type Operation = (service: AuthService, body: Body, address: string | undefined) => Promise<object>;
export type Body = Record<string, unknown>;

/** A whole office may sign in through one address, with two or three calls each. */
const perAddress = createLimit(1000, 15);

/** For everything that can be asked without a sign-in. */
export function limitAddress(address: string | undefined): void {
  if (address && !perAddress.use(address)) throw refusal('TOO_MANY_ATTEMPTS_TRY_LATER');
}

export function readText(body: Body, name: string, longest = 2048): string | undefined {
  const value = body[name];
  if (value === undefined || value === null) return undefined;
  if (typeof value !== 'string' || value.length > longest) throw refusal('INVALID_ARGUMENT', name);
  return value;
}

export function readEmail(body: Body, name = 'email'): string {
  const email = readText(body, name)?.toLowerCase();
  if (!email) throw refusal('MISSING_EMAIL');
  if (email.length > 254 || !/^[^\s@<>",;:\\]+@[^\s@<>",;:\\]+\.[^\s@<>",;:\\]+$/.test(email)) {
    throw refusal('INVALID_EMAIL');
  }
  return email;
}

export function signedIn(service: AuthService, body: Body): { account: Account; claims: Claims } {
  const claims = service.tokens.read(readText(body, 'idToken', 16_384) ?? '');
  if (!claims) throw refusal('INVALID_ID_TOKEN');
  const account = service.accounts.get(claims.sub);
  if (!account) throw refusal('USER_NOT_FOUND');
  if (account.disabled) throw refusal('USER_DISABLED');
  const isOlder = claims.auth_time < account.validSince;
  if (isOlder && !service.sessions.isKept(claims)) throw refusal('TOKEN_EXPIRED');
  return { account, claims };
}

const RECENT_SECONDS = 300;

export function requireRecent({ auth_time: signedInAt }: Claims): void {
  if (Date.now() / 1000 - signedInAt > RECENT_SECONDS) throw refusal('CREDENTIAL_TOO_OLD_LOGIN_AGAIN');
}

/**
 * Ends every sign-in so far, and the links to another address that somebody may have asked for in one. Tokens count in
 * seconds, so those of this second end too, also after a change within it.
 */
export function endSignIns({ codes }: AuthService, { id, validSince }: Account): Pick<Account, 'validSince'> {
  codes.end(id, 'VERIFY_AND_CHANGE_EMAIL');
  return { validSince: Math.max(Math.floor(Date.now() / 1000), validSince) + 1 };
}

export async function signIn(service: AuthService, account: Account, provider: string): Promise<SessionTokens> {
  if (account.disabled) throw refusal('USER_DISABLED');
  return service.sessions.start(await service.accounts.change(account.id, { lastLoginAt: Date.now() }), provider);
}

export function describeAccount(account: Account): object {
  const { id, email, emailVerified, displayName, photoUrl, disabled, createdAt, lastLoginAt, validSince } = account;
  const password = { providerId: 'password', rawId: email, federatedId: email, email, displayName, photoUrl };
  return {
    localId: id,
    email,
    emailVerified,
    displayName,
    photoUrl,
    disabled,
    createdAt: String(createdAt),
    lastLoginAt: String(lastLoginAt),
    validSince: String(validSince),
    customAttributes: JSON.stringify(account.claims),
    providerUserInfo: [
      ...(account.passwordHash ? [password] : []),
      ...account.providers.map((provider) => ({ ...provider, federatedId: provider.rawId })),
    ],
  };
}
