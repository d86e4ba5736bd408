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
  keep(claims: Claims): Promise<void>;
  /** Whether the sign-in of this token still stands, also when the token is from before such a change. */
  isKept(claims: Claims): boolean;
}

const DAY = 86_400_000;
const UNUSED = 365 * DAY;
const GRACE = DAY / 24;
/** Of one account: every device has one, and each change of the account's profile adds another. */
const MOST = 50;

export function openSessions(store: Store, accounts: Accounts, tokens: Tokens): Sessions {
  const sessions = openRecords<Session>(store, 'sessions');
  const expiryOf = (key: string) => {
    const session = sessions.all.get(key);
    return session && !isOver(session) ? session.expiresAt : 0;
  };
  const keys = new Map<string, string[]>();
  for (const [key, session] of sessions.all) {
    if (isOver(session)) void sessions.delete(key);
    else file(session.account, key);
  }

  /** Above the bound the one goes that was unused for longest. */
  function file(account: string, key: string): void {
    const own = (keys.get(account) ?? []).filter((other) => sessions.all.has(other));
    keys.set(account, [...own, key]);
    const [oldest] = own.toSorted((one, two) => expiryOf(one) - expiryOf(two));
    if (oldest && own.length >= MOST) void sessions.delete(oldest);
  }

  function isOver({ account, signedInAt, expiresAt }: Session): boolean {
    return expiresAt < Date.now() || signedInAt < (accounts.get(account)?.validSince ?? Infinity);
  }

  function answer(account: Account, session: Pick<Session, 'provider' | 'signedInAt'>, refreshToken: string) {
    const idToken = tokens.mint(account, session.provider, session.signedInAt, fingerprint(refreshToken));
    return { localId: account.id, idToken, refreshToken, expiresIn: String(TOKEN_SECONDS) };
  }

  return {
    async start(account, provider, signedInAt = Math.max(Math.floor(Date.now() / 1000), account.validSince)) {
      const refreshToken = newSecret();
      const key = fingerprint(refreshToken);
      const saved = sessions.set(key, {
        account: account.id,
        provider,
        signedInAt,
        expiresAt: Date.now() + UNUSED,
      });
      file(account.id, key);
      await saved;
      return answer(account, { provider, signedInAt }, refreshToken);
    },
    // The token stays the same: the tabs of a browser share it, and one may have slept for days.
    async renew(refreshToken) {
      const key = fingerprint(refreshToken);
      const session = sessions.all.get(key);
      const account = session && accounts.get(session.account);
      // An unknown token counts as expired too: for other errors the client would stay signed in and fail for ever.
      if (!account || isOver(session)) throw refusal('TOKEN_EXPIRED');
      if (account.disabled) throw refusal('USER_DISABLED');
      const expiresAt = Date.now() + UNUSED;
      if (expiresAt - session.expiresAt > DAY) await sessions.set(key, { ...session, expiresAt });
      return answer(account, session, refreshToken);
    },
    async keep({ session: key, sub }) {
      const session = sessions.all.get(String(key));
      const signedInAt = accounts.get(sub)?.validSince;
      if (!session || signedInAt === undefined) return;
      await sessions.set(String(key), { ...session, signedInAt, expiresAt: Date.now() + GRACE });
    },
    isKept: ({ session }) => expiryOf(String(session)) > 0,
  };
}
