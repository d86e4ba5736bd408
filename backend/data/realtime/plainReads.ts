import type { Json, Verify } from '../contracts';
import { bearer, parseJson, sendJson } from '../http';
import type { Handler } from '../web';
import type { Database } from './database';
import { parsePath } from './paths';
import { readQuery } from './query';
import { isBranch } from './tree';

const CONDITIONS = [
  ['orderBy', 'i'],
  ['startAt', 'sp'],
  ['endAt', 'ep'],
] as const;

/** Answers `GET /{path}.json`, by which the server's own code reads much at once. */
export function createPlainReads(database: Database, verify: Verify): Handler {
  return (request, response, { pathname, searchParams }) => {
    if (request.method !== 'GET' || !pathname.endsWith('.json')) return false;
    // For everybody else such an address is a file of the web app.
    if (verify(bearer(request) ?? '', request.socket) !== 'admin') return false;
    const path = parsePath(decodeURIComponent(pathname.slice(0, -'.json'.length)));
    const given = CONDITIONS.filter(([name]) => searchParams.has(name));
    const query = Object.fromEntries(given.map(([name, short]) => [short, parseJson(searchParams.get(name) ?? '')]));
    sendJson(response, withLists(database.read(path, readQuery(query))));
    return true;
  };
}

/** Lists are stored as objects with the keys 0, 1, 2 and so on. More than half of the numbers make a list. */
function withLists(value: Json): unknown {
  if (!isBranch(value)) return value;
  const keys = Object.keys(value);
  const length = keys.every((key) => /^\d+$/.test(key)) ? Number(keys.at(-1)) + 1 : Infinity;
  if (length <= 2 * keys.length) return Array.from({ length }, (_, index) => withLists(value[index] ?? null));
  const copied: Record<string, unknown> = { ...value };
  for (const key of keys) if (isBranch(value[key])) copied[key] = withLists(value[key]);
  return copied;
}
