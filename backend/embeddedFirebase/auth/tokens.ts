import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import type { Claims, Store } from '../contracts';
import type { Account } from './accounts';

export const TOKEN_SECONDS = 3600;

export interface Tokens {
  mint(account: Account, provider: string, signedInAt: number, session: string): string;
  /** The claims of a token that this server made and whose hour has not passed. */
  read(token: string): Claims | null;
}

/**
 * The client never checks signatures, and the admin SDK accepts only unsigned tokens here. So that nobody else can make
 * one, each carries a code over its other claims that needs this server's secret.
 */
export function createTokens(store: Store, project: string, developerIds: readonly string[]): Tokens {
  const secret = store.get('tokenSecret') ?? randomBytes(32).toString('base64');
  void store.write(() => store.set('tokenSecret', secret));

  const codeFor = (claims: object) => createHmac('sha256', secret).update(JSON.stringify(claims)).digest();

  return {
    mint(account, provider, signedInAt, session) {
      const now = Math.floor(Date.now() / 1000);
      const identities: Record<string, string[]> = account.email ? { email: [account.email] } : {};
      for (const { providerId, rawId } of account.providers) identities[providerId] = [rawId];
      const claims = {
        ...account.claims,
        ...(developerIds.includes(account.id) ? { developer: true } : {}),
        name: account.displayName,
        picture: account.photoUrl,
        email: account.email,
        email_verified: account.emailVerified,
        auth_time: signedInAt,
        session,
        user_id: account.id,
        sub: account.id,
        iat: now,
        exp: now + TOKEN_SECONDS,
        aud: project,
        iss: `https://securetoken.google.com/${project}`,
        firebase: { identities, sign_in_provider: provider },
      };
      return `${encode({ alg: 'none', typ: 'JWT' })}.${encode({ ...claims, mac: codeFor(claims).toString('base64url') })}.`;
    },
    read(token) {
      try {
        const payload = Buffer.from(token.split('.')[1] ?? '', 'base64url').toString('utf8');
        const { mac, ...claims }: Claims = JSON.parse(payload);
        const given = Buffer.from(String(mac), 'base64url');
        const expected = codeFor(claims);
        const genuine = given.length === expected.length && timingSafeEqual(given, expected);
        return genuine && claims.exp * 1000 > Date.now() ? claims : null;
      } catch {
        return null;
      }
    },
  };
}

const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url');
