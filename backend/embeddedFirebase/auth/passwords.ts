import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { createPlaces } from '@/domain/utils/rota';
import { refusal } from './refusal';

const COST = { N: 16_384, r: 8, p: 5 };

/**
 * The work runs in Node's thread pool, two at a time, so that files can still be read meanwhile. One place is for new
 * accounts: whoever makes many keeps nobody from signing in.
 */
const places = { new: createPlaces(1), known: createPlaces(1) };

/** `caller` is the network address: those who ask much wait for each other, not the others for them. */
export async function hashPassword(
  password: string,
  caller = '',
  account: keyof typeof places = 'known',
): Promise<string> {
  if (password.length < 6) throw refusal('WEAK_PASSWORD', 'Password should be at least 6 characters');
  const salt = randomBytes(16);
  const hash = await places[account](caller, () => derive(password, salt, COST));
  return [COST.N, COST.r, COST.p, salt.toString('base64'), hash.toString('base64')].join(':');
}

export async function checkPassword(password: string, stored: string, caller = ''): Promise<boolean> {
  const [N, r, p, salt = '', hash = ''] = stored.split(':');
  const expected = Buffer.from(hash, 'base64');
  const cost = { N: Number(N), r: Number(r), p: Number(p) };
  const actual = await places.known(caller, () => derive(password, Buffer.from(salt, 'base64'), cost));
  return timingSafeEqual(actual, expected);
}

const derive = (password: string, salt: Buffer, cost: typeof COST) =>
  new Promise<Buffer>((resolve, reject) => {
    scrypt(password, salt, 32, cost, (error, key) => (error ? reject(error) : resolve(key)));
  });
