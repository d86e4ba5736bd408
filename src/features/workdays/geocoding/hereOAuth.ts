import { retryRequest } from '@/domain/utils/retry';
import { callFunction } from '@/services/firebase/functions';
import { readToken, storeToken } from './tokenStore';

/** Opens the service that turns positions into addresses. */
interface AccessToken {
  accessToken: string;
  /** Milliseconds since the epoch. */
  expiresAt: number;
}

/** One that ends during the request is of no use. */
const MARGIN = 60_000;
const ATTEMPTS = 3;

let held: unknown;

const hereOAuth = {
  getToken: async (): Promise<AccessToken> => (isValid(held) ? held : hereOAuth.authenticate()),

  /** Takes the device's copy of the token, or a new one from the server. */
  async authenticate(): Promise<AccessToken> {
    const stored = await readToken()
      .then(parse)
      .catch(() => undefined);
    const token = isValid(stored) ? stored : await retryRequest(requestToken, ATTEMPTS);
    if (token !== stored) void storeToken(JSON.stringify(token)).catch(() => {});
    held = token;
    return token;
  },
};

export const getHereOAuth = () => hereOAuth;

async function requestToken(): Promise<AccessToken> {
  const token = await callFunction<unknown>('generateHereOAuthToken');
  // By a clock that runs ahead, a new token is over already.
  if (!isToken(token)) throw new Error('[Here OAuth] Invalid token');
  return token;
}

const isToken = (token: unknown): token is AccessToken =>
  typeof token === 'object' && token !== null && 'accessToken' in token && Boolean(token.accessToken);

const isValid = (token: unknown): token is AccessToken =>
  isToken(token) && Number(token.expiresAt) - MARGIN > Date.now();

const parse = (text: string | null): unknown => JSON.parse(text ?? 'null');
