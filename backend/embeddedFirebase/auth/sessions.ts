import type { Claims, Store } from '../contracts';
import { openRecords } from '../records';
import type { Account, Accounts } from './accounts';
import { refusal } from './refusal';
import { fingerprint, newSecret } from './secrets';
import { TOKEN_SECONDS, type Tokens } from './tokens';

interface Session {
  account: string;
  provider: string;
  /** In seconds, as the claim `auth_time`. */
  signedInAt: number;
  expiresAt: number;
  /** Key of the refresh token that this one follows. */
  follows?: string;
}

export interface SessionTokens {
  localId: string;
  idToken: string;
  refreshToken: string;
  expiresIn: string;
}

export interface Sessions {
  start(account: Account, provider: string, signedInAt?: number): Promise<SessionTokens>;
  renew(refreshToken: string): Promise<SessionTokens>;
  /**
   * Lets the sign-in of this token outlive a change that has ended all others, for an hour: its answer with new tokens may be
   * lost.
   */
  keep(claims: Claims, account: Account): Promise<void>;
}

const UNUSED_DAYS = 365;
const GRACE = 3_600_000;
/** Of one account: a device in use has two, and everything that brings new tokens adds one. */
const MOST = 50;

export function openSessions(store: Store, accounts: Accounts, tokens: Tokens): Sessions {
  const sessions = openRecords<Session>(store, 'sessions');
  for (const [key, session] of sessions.all) if (isOver(session)) void sessions.delete(key);
  /** By account, the oldest first. */
  const keys = new Map<string, string[]>();
  const byAge = [...sessions.all].toSorted(([, one], [, two]) => one.expiresAt - two.expiresAt);
  for (const [key, { account }] of byAge) file(account, key);

  function file(account: string, key: string): void {
    const own = (keys.get(account) ?? []).filter((other) => sessions.all.has(other));
    keys.set(account, [...own, key]);
    if (own.length >= MOST) void sessions.delete(findSpare(own, sessions.all.get(key)?.follows));
  }

  /**
   * The oldest of the sign-in that has the most: each tab of a browser renews for itself, and what only one of them carries on
   * must not push out another device.
   */
  function findSpare(own: readonly string[], inUse: string | undefined): string {
    const signIns = new Map<number | undefined, string[]>();
    for (const key of own) {
      const signedInAt = sessions.all.get(key)?.signedInAt;
      if (key !== inUse) signIns.set(signedInAt, [...(signIns.get(signedInAt) ?? []), key]);
    }
    const [spare = ''] = [...signIns.values()].reduce((most, one) => (one.length > most.length ? one : most), []);
    return spare;
  }

  function isOver({ account, signedInAt, expiresAt }: Session): boolean {
    return expiresAt < Date.now() || signedInAt < (accounts.get(account)?.validSince ?? Infinity);
  }

  async function issue(account: Account, session: Omit<Session, 'account' | 'expiresAt'>): Promise<SessionTokens> {
    const refreshToken = newSecret();
    const key = fingerprint(refreshToken);
    const expiresAt = Date.now() + UNUSED_DAYS * 86_400_000;
    const saved = sessions.set(key, { account: account.id, ...session, expiresAt });
    file(account.id, key);
    await saved;
    const idToken = tokens.mint(account, session.provider, session.signedInAt, key);
    return { localId: account.id, idToken, refreshToken, expiresIn: String(TOKEN_SECONDS) };
  }

  return {
    start: (account, provider, signedInAt = Math.max(Math.floor(Date.now() / 1000), account.validSince)) =>
      issue(account, { provider, signedInAt }),
    async renew(refreshToken) {
      const key = fingerprint(refreshToken);
      const session = sessions.all.get(key);
      const account = session && accounts.get(session.account);
      // An unknown token counts as expired too: for other errors the client would stay signed in and fail for ever.
      if (!account || isOver(session)) throw refusal('TOKEN_EXPIRED');
      if (account.disabled) throw refusal('USER_DISABLED');
      // The token before stays good until its successor is used: the answer that carried the successor may be lost.
      if (session.follows) void sessions.delete(session.follows);
      return issue(account, { provider: session.provider, signedInAt: session.signedInAt, follows: key });
    },
    async keep({ session: key }, { validSince }) {
      const session = sessions.all.get(String(key));
      const expiresAt = Date.now() + GRACE;
      if (session) await sessions.set(String(key), { ...session, signedInAt: validSince, expiresAt });
    },
  };
}
