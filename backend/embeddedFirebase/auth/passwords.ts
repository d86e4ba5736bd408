import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { refusal } from './refusal';

const COST = { N: 16_384, r: 8, p: 5 };
const MOST_WAITING = 60;

/** The work runs in Node's thread pool, two at a time, so that files can still be read meanwhile. */
const lanes: [Promise<unknown>, Promise<unknown>] = [Promise.resolve(), Promise.resolve()];
let turn = 0;
let waiting = 0;

export async function hashPassword(password: string): Promise<string> {
  if (password.length < 6) throw refusal('WEAK_PASSWORD', 'Password should be at least 6 characters');
  const salt = randomBytes(16);
  const hash = await derive(password, salt, COST);
  return [COST.N, COST.r, COST.p, salt.toString('base64'), hash.toString('base64')].join(':');
}

export async function checkPassword(password: string, stored: string): Promise<boolean> {
  const [N, r, p, salt = '', hash = ''] = stored.split(':');
  const expected = Buffer.from(hash, 'base64');
  const actual = await derive(password, Buffer.from(salt, 'base64'), { N: Number(N), r: Number(r), p: Number(p) });
  return timingSafeEqual(actual, expected);
}

async function derive(password: string, salt: Buffer, cost: typeof COST): Promise<Buffer> {
  if (waiting >= MOST_WAITING) throw refusal('TOO_MANY_ATTEMPTS_TRY_LATER');
  waiting += 1;
  turn = 1 - turn;
  const lane = turn === 0 ? 0 : 1;
  const result = lanes[lane].then(
    () =>
      new Promise<Buffer>((resolve, reject) => {
        scrypt(password, salt, 32, cost, (error, key) => (error ? reject(error) : resolve(key)));
      }),
  );
  lanes[lane] = result.catch(() => undefined);
  return result.finally(() => (waiting -= 1));
}
