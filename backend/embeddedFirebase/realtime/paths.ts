import { Refusal } from './refusal';

export type Path = readonly string[];

const MAX_DEPTH = 32;
const MAX_KEY_BYTES = 768;
// oxlint-disable-next-line no-control-regex -- control characters are what no key may hold
const FORBIDDEN = /[.#$/[\]\u0000-\u001f\u007f]/;

export const formatPath = (path: Path) => `/${path.join('/')}`;

export function parsePath(text: unknown): string[] {
  if (typeof text !== 'string') throw new Refusal('invalid', 'The path is missing.');
  const path = text.split('/').filter((key) => key !== '');
  for (const key of path) checkKey(key);
  checkDepth(path.length);
  return path;
}

export function checkKey(key: string): void {
  // Assigning to "__proto__" would change the object instead of adding a child.
  const valid = key !== '' && key !== '__proto__' && !FORBIDDEN.test(key);
  if (!valid || (key.length > MAX_KEY_BYTES / 3 && Buffer.byteLength(key) > MAX_KEY_BYTES)) {
    throw new Refusal('invalid', `Invalid key: ${key.slice(0, 50)}`);
  }
}

export function checkDepth(depth: number): void {
  if (depth > MAX_DEPTH) throw new Refusal('invalid', `Data may be at most ${MAX_DEPTH} levels deep.`);
}

/** The company, or the person, whose records lie there. */
export const companyIn = ([, company = '']: Path) => company;

/** Whether `path` is `top` or lies below it. */
export const isWithin = (path: Path, top: Path) => top.length <= path.length && top.every((key, i) => path[i] === key);
