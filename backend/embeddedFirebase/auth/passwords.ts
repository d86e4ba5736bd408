import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { type Asker, createPasswordTurns } from './passwordTurns';
import { refusal } from './refusal';

const COST = { N: 16_384, r: 8, p: 5 };

/**
 * The work runs in Node's thread pool, two at a time, so that files can still be read meanwhile. One place is for new
 * accounts: whoever makes many keeps nobody from signing in.
 */
const turns = { new: createPasswordTurns(), known: createPasswordTurns() };

/** Without an `account`, it is for a new one. */
export async function hashPassword(password: string, asker: Asker = {}): Promise<string> {
  if (password.length < 6) throw refusal('WEAK_PASSWORD', 'Password should be at least 6 characters');
  const salt = randomBytes(16);
  const hash = await turns[asker.account ? 'known' : 'new'](asker, () => derive(password, salt, COST));
  return [COST.N, COST.r, COST.p, salt.toString('base64'), hash.toString('base64')].join(':');
}

export function checkPassword(password: string, stored: string, asker: Asker): Promise<boolean> {
  const [N, r, p, salt = '', hash = ''] = stored.split(':');
  const cost = { N: Number(N), r: Number(r), p: Number(p) };
  return turns.known(asker, async () =>
    timingSafeEqual(await derive(password, Buffer.from(salt, 'base64'), cost), Buffer.from(hash, 'base64')),
  );
}

const derive = (password: string, salt: Buffer, cost: typeof COST) =>
  new Promise<Buffer>((resolve, reject) => {
    scrypt(password, salt, 32, cost, (error, key) => (error ? reject(error) : resolve(key)));
  });
