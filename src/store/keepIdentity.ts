import type { Map } from 'immutable';
import { deepEqual, isContainer } from '@/domain/utils/collections';

// A snapshot repeats what has not changed. What the store already holds of it stays, so that its readers rest.

/** The previous value when the fresh one says the same. */
export function keepRecord<T>(previous: T | undefined, fresh: T): T {
  if (previous === undefined || previous === fresh) return fresh;
  if (isContainer(fresh) && twins.get(fresh) === previous) return previous;
  if (!deepEqual(previous, fresh)) return fresh;
  if (isContainer(fresh)) twins.set(fresh, previous);
  return previous;
}

/** Listeners deliver an unchanged record as the same object again, so it is compared only once. */
const twins = new WeakMap<object, unknown>();

/** Lists of records with ids. */
export function keepList<T extends { id: string }>(previous: T[] = [], fresh: T[]): T[] {
  const byId = new globalThis.Map(previous.map((record) => [record.id, record]));
  const kept = fresh.map((record) => keepRecord(byId.get(record.id), record));
  return sameItems(previous, kept) ? previous : kept;
}

/** Records by key. */
export function keepRecords<T>(previous: Record<string, T>, fresh: Record<string, T>): Record<string, T> {
  const kept = Object.entries(fresh).map(([key, record]) => [key, keepRecord(previous[key], record)] as const);
  const isSame = kept.length === Object.keys(previous).length && kept.every(([key, value]) => previous[key] === value);
  return isSame ? previous : Object.fromEntries(kept);
}

/** The same for the immutable maps of the store. */
export function keepEntries<T, Entries extends Map<string, T>>(
  previous: Entries,
  fresh: Iterable<[string, T]>,
): Entries {
  const kept = previous.withMutations((entries) => {
    entries.clear();
    for (const [key, value] of fresh) entries.set(key, keepRecord(previous.get(key), value));
  });
  return kept.equals(previous) ? previous : kept;
}

/** Lays delivered entries over those of a map; the others stay. */
export function mergeEntries<T>(previous: Map<string, T>, fresh: Iterable<[string, T]>): Map<string, T> {
  return previous.withMutations((entries) => {
    for (const [key, value] of fresh) entries.set(key, keepRecord(previous.get(key), value));
  });
}

export function sameItems(a: readonly unknown[], b: readonly unknown[]): boolean {
  return a.length === b.length && a.every((item, index) => item === b[index]);
}
