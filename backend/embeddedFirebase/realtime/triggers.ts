import { isDeepStrictEqual } from 'node:util';
import type { ChangeEvent, Json } from '../contracts';
import type { Path } from './paths';
import { childOf, copy, isBranch, type Tree } from './tree';

type Written = readonly [path: Path, value: Json];

/**
 * Notes what triggers will want to know of a write that is about to happen. The function that it returns gives the
 * events once the write is done. Only records that a pattern names are copied.
 */
export function watchRecords(tree: Tree, patterns: readonly Path[], changes: readonly Written[]): () => ChangeEvent[] {
  const records = new Map<string, { pattern: Path; path: Path; before: Json }>();
  for (const pattern of patterns) {
    for (const [path, value] of changes) {
      for (const record of recordsOf(pattern, path, [tree.get(path), value])) {
        const name = `${pattern.join('/')} ${record.join('/')}`;
        if (!records.has(name)) records.set(name, { pattern, path: record, before: copy(tree.get(record)) });
      }
    }
  }
  return () =>
    [...records.values()]
      .map(({ pattern, path, before }) => ({
        source: 'database' as const,
        pattern,
        path: path.join('/'),
        before,
        after: copy(tree.get(path)),
      }))
      .filter(({ before, after }) => !isDeepStrictEqual(before, after));
}

const LARGEST_EVENT = 1024 * 1024;

/** The sizes of the records of which triggers will hear, before a write and after it. Each later change would copy them all. */
export function measureRecords(tree: Tree, patterns: readonly Path[], changes: readonly Written[]) {
  const records = new Map<string, { before: number; growth: number }>();
  for (const [path, value] of changes) {
    const pattern = patterns.find(
      (one) => one.length <= path.length && one.every((part, at) => matches(part, path[at] ?? '')),
    );
    if (!pattern) continue;
    const place = path.slice(0, pattern.length);
    const name = place.join('/');
    const record = records.get(name) ?? { before: sizeOf(tree.get(place)), growth: 0 };
    record.growth += sizeOf(value) - sizeOf(tree.get(path));
    records.set(name, record);
  }
  let [before, after, isTooLarge] = [0, 0, false];
  for (const record of records.values()) {
    const size = record.before + record.growth;
    before += record.before;
    after += size;
    // In the cloud, triggers get no larger ones.
    isTooLarge ||= record.growth > 0 && size > LARGEST_EVENT;
  }
  return { before, after, isTooLarge };
}

const sizeOf = (value: Json) => (value === null ? 0 : JSON.stringify(value).length);

/** The paths that a pattern names among what a write at `path` touches; `values` stand or will stand there. */
function recordsOf(pattern: Path, path: Path, values: readonly Json[]): Path[] {
  if (!path.every((key, depth) => matches(pattern[depth], key))) return [];
  if (path.length >= pattern.length) return [path.slice(0, pattern.length)];
  const next = pattern[path.length];
  const keys = new Set(values.flatMap((value) => (isBranch(value) ? Object.keys(value) : [])));
  return [...keys]
    .filter((key) => matches(next, key))
    .flatMap((key) =>
      recordsOf(
        pattern,
        [...path, key],
        values.map((value) => childOf(value, key)),
      ),
    );
}

/** Whatever lies below the record itself counts as well. */
const matches = (part: string | undefined, key: string) => part === undefined || part === key || part.startsWith('{');
