import type { Claims } from '../contracts';

/** What the token of somebody says who has signed in with a password. */
export const claimsOf = (sub: string): Claims => ({
  sub,
  auth_time: 0,
  iat: 0,
  exp: 0,
  firebase: { sign_in_provider: 'password', identities: {} },
});
