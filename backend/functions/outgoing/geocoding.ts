import { createHmac, randomBytes } from 'node:crypto';
import { readSettings } from '../../settings';

export interface GeocodingToken {
  accessToken: string;
  /** Milliseconds since the epoch. */
  expiresAt: number;
}

/** Gives the app access to the service that turns positions into addresses. */
export interface Geocoding {
  token(): Promise<GeocodingToken>;
}

export function createGeocoding(): Geocoding {
  const { HERE_KEY_ID, HERE_KEY_SECRET } = readSettings();
  return HERE_KEY_ID ? hereGeocoding(HERE_KEY_ID, HERE_KEY_SECRET) : localGeocoding;
}

const DAY = 86_400_000;

const localGeocoding: Geocoding = {
  token: async () => ({ accessToken: randomBytes(16).toString('base64url'), expiresAt: Date.now() + DAY }),
};

const TOKEN_URL = 'https://account.api.here.com/oauth2/token';

function hereGeocoding(keyId: string, secret: string): Geocoding {
  return {
    async token() {
      const grant = { grant_type: 'client_credentials' };
      const response = await fetch(TOKEN_URL, {
        method: 'POST',
        headers: { Authorization: signedHeader(keyId, secret, grant) },
        body: new URLSearchParams(grant),
      });
      const answer: { access_token?: unknown; expires_in?: unknown } = await response.json();
      if (!response.ok || typeof answer.access_token !== 'string') {
        throw new Error(`The geocoding service gave no token (${response.status}).`);
      }
      return { accessToken: answer.access_token, expiresAt: Date.now() + Number(answer.expires_in) * 1000 };
    },
  };
}

/** OAuth 1.0: the signature covers method, address and all parameters in the order of their names. */
export function signedHeader(
  keyId: string,
  secret: string,
  body: Readonly<Record<string, string>>,
  nonce = randomBytes(16).toString('hex'),
  seconds = Math.floor(Date.now() / 1000),
): string {
  const parameters = {
    oauth_consumer_key: keyId,
    oauth_nonce: nonce,
    oauth_signature_method: 'HMAC-SHA256',
    oauth_timestamp: String(seconds),
    oauth_version: '1.0',
  };
  const sorted = Object.entries({ ...parameters, ...body }).toSorted(([a], [b]) => (a < b ? -1 : 1));
  const list = sorted.map(([name, value]) => `${escape(name)}=${escape(value)}`).join('&');
  const signature = createHmac('sha256', `${escape(secret)}&`)
    .update(['POST', TOKEN_URL, list].map(escape).join('&'))
    .digest('base64');
  const all = Object.entries({ ...parameters, oauth_signature: signature });
  return `OAuth ${all.map(([name, value]) => `${name}="${escape(value)}"`).join(', ')}`;
}

/** Stricter than addresses in general: only letters, digits, "-", ".", "_" and "~" stay. */
const escape = (text: string) =>
  encodeURIComponent(text).replace(/[!'()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);
