import { createHash, randomBytes } from 'node:crypto';

/** What is handed out once, as a refresh token or the code in an e-mail link: only letters, digits, "-" and "_". */
export const newSecret = () => randomBytes(32).toString('base64url');

/** Stored in place of the secret, so that a copy of the file signs nobody in. */
export const fingerprint = (secret: string) => createHash('sha256').update(secret).digest('base64url');
