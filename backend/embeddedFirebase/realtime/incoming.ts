import type { Json } from '../contracts';
import { checkDepth, checkKey, type Path } from './paths';
import { Refusal } from './refusal';
import { childOf, isBranch, type Branch } from './tree';

const MAX_TEXT_BYTES = 10 * 1024 * 1024;

/**
 * A value as it will be stored: checked, server values worked out, and without empty parts. Lists become objects with
 * the keys 0, 1, 2 and so on.
 */
export function readValue(raw: unknown, path: Path, stored: Json, now: number): Json {
  checkDepth(path.length);
  return read(raw, path.length, stored, now);
}

function read(raw: unknown, depth: number, stored: Json, now: number): Json {
  if (!isBranch(raw)) return readLeaf(raw);
  if (Object.hasOwn(raw, '.sv')) return serverValue(raw['.sv'], stored, now);
  const result: Branch = {};
  let empty = true;
  for (const key of leavesFirst(raw)) {
    checkKey(key);
    checkDepth(depth + 1);
    const child = read(raw[key], depth + 1, childOf(stored, key), now);
    if (child === null) continue;
    result[key] = child;
    empty = false;
  }
  return empty ? null : result;
}

/** The order in which a start finds the fields of a record in its text without parsing it. */
function leavesFirst(raw: Branch): string[] {
  const keys = Object.keys(raw);
  return [...keys.filter((key) => !isBranch(raw[key])), ...keys.filter((key) => isBranch(raw[key]))];
}

function readLeaf(raw: unknown): Json {
  if (raw === null || typeof raw === 'boolean') return raw;
  if (typeof raw === 'number' && Number.isFinite(raw)) return raw;
  if (typeof raw !== 'string') throw new Refusal('invalid', `Invalid value: ${String(raw)}`);
  if (raw.length > MAX_TEXT_BYTES / 3 && Buffer.byteLength(raw) > MAX_TEXT_BYTES) {
    throw new Refusal('too_big', 'A text may have at most 10 MB.');
  }
  return raw;
}

function serverValue(name: unknown, stored: Json, now: number): Json {
  if (name === 'timestamp') return now;
  const increment = isBranch(name) ? name.increment : undefined;
  if (typeof increment !== 'number') throw new Refusal('invalid', 'Unknown server value.');
  return readLeaf(typeof stored === 'number' ? stored + increment : increment);
}
