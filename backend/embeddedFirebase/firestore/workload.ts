import { isNearlyFull, refuseRecords } from '../callers/quotas';
import type { Caller } from '../contracts';
import { HttpError } from '../http';
import { type Room, ROW } from '../room';
import type { Change, Document } from './documents';
import { invalid, outdated } from './errors';
import { countValues, documentSize } from './values/sizes';
import type { Write } from './writes';

// What a client's commit may cost. The rules need its result, so it is worked out before anybody knows who may ask.

/** As many as the cloud can index. */
const MOST_VALUES = 40_000;
const MOST_OF_COMMIT = { bytes: 10 * 1024 * 1024, values: 150_000 };

/** Every write goes through its whole document, and every transform through a list in it. */
export function checkWork(writes: readonly Write[], read: (path: string) => Document | null): void {
  const work = { bytes: 0, values: 0 };
  const earlier = new Map<string, number>();
  for (const write of writes) {
    if (write.kind !== 'set') continue;
    const { bytes, values } = measure(read(write.path));
    const given = countValues(Object.values(write.fields)) + write.transforms.reduce((sum, { size }) => sum + size, 0);
    const grown = (earlier.get(write.path) ?? 0) + given;
    earlier.set(write.path, grown);
    work.bytes += bytes;
    work.values += (values + grown) * Math.max(1, write.transforms.filter(({ answers }) => !answers).length);
    if (work.bytes > MOST_OF_COMMIT.bytes || work.values > MOST_OF_COMMIT.values)
      throw invalid('The commit is too large.');
  }
}

export function checkResult(changes: readonly Change[]): void {
  if (changes.some(({ after }) => measure(after).values > MOST_VALUES)) {
    throw invalid(`A document may hold ${MOST_VALUES} values.`);
  }
}

/** Counts what the documents have gained against the caller's quota. */
export function checkGrowth(changes: readonly Change[], caller: Caller, room: Room): void {
  const growth = { bytes: 0, before: 0, after: 0 };
  for (const { before, after } of changes) {
    const [old, gained] = [measure(before).bytes, measure(after).bytes];
    growth.before += old;
    growth.after += gained;
    if (after) growth.bytes += ROW + Math.max(0, gained - old);
  }
  const refusal = refuseRecords(caller, growth, room);
  if (refusal) throw new HttpError(429, 'RESOURCE_EXHAUSTED', refusal);
}

/** What a cache may always gain. */
const LITTLE = 1024;

/** A company can ask for totals of any range, and each may have a megabyte. */
export function checkCaches(changes: readonly Change[], room: Room): void {
  for (const { path, before, after } of changes) {
    const [collection, company = ''] = path.split('/', 2);
    if (collection !== 'CacheData' || !after || !isNearlyFull(company, room)) continue;
    // Nobody tries again at once after this answer.
    if (measure(after).bytes > measure(before).bytes + LITTLE) throw outdated('There is no room for caches.');
  }
}

const measured = new WeakMap<Document, { bytes: number; values: number }>();

function measure(document: Document | null) {
  if (!document) return { bytes: 0, values: 0 };
  const { path, fields } = document;
  const known = measured.get(document) ?? {
    bytes: documentSize(path, fields),
    values: countValues(Object.values(fields)),
  };
  measured.set(document, known);
  return known;
}
