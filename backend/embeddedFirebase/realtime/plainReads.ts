import { giveWay } from '@/domain/utils/giveWay';
import { createPlaces } from '@/domain/utils/rota';
import type { Verify } from '../contracts';
import { bearer, parseJson, sendJsonText } from '../http';
import type { Handler } from '../web';
import type { Database } from './database';
import { parsePath } from './paths';
import { readQuery } from './query';

const CONDITIONS = [
  ['orderBy', 'i'],
  ['startAt', 'sp'],
  ['endAt', 'ep'],
] as const;

/** Answers `GET /{path}.json?format=export`, by which the server's own code reads much at once: lists come as stored. */
export function createPlainReads(database: Database, verify: Verify): Handler {
  // Each may have megabytes, and hundreds of calls may ask at once.
  const oneByOne = createPlaces(1);
  return async (request, response, { pathname, searchParams }) => {
    if (request.method !== 'GET' || !pathname.endsWith('.json') || searchParams.get('format') !== 'export')
      return false;
    // For everybody else such an address is a file of the web app.
    if (verify(bearer(request) ?? '', request.socket) !== 'admin') return false;
    const path = parsePath(decodeURIComponent(pathname.slice(0, -'.json'.length)));
    const given = CONDITIONS.filter(([name]) => searchParams.has(name));
    const query = Object.fromEntries(given.map(([name, short]) => [short, parseJson(searchParams.get(name) ?? '')]));
    const [, company = ''] = path;
    await oneByOne(company, async () => {
      await giveWay();
      sendJsonText(response, database.readText(path, readQuery(query)));
    });
    return true;
  };
}
