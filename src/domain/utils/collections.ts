import { addDays, dayjs, toDay } from '../dates/dates';
import type { DateRange } from '../records/dateRange';

export function deepEqual(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (!isContainer(a) || !isContainer(b)) return false;
  const keys = Object.keys(a);
  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => Object.hasOwn(b, key) && deepEqual(Reflect.get(a, key), Reflect.get(b, key)))
  );
}

/** Whether two lists hold the same things in any order; repeats are not counted. */
export function equalArrayContents<T>(a: readonly T[] | null | undefined, b: readonly T[] | null | undefined): boolean {
  if (!a || !b) return !a && !b;
  return a.length === b.length && a.every((item) => b.includes(item));
}

/** What the first list has and the second lacks, each once. */
export function arrayDiff<T>(
  a: readonly T[] | null | undefined,
  b: readonly T[] | null | undefined,
  key: (item: T) => unknown = (item) => item,
): T[] {
  const known = new Set(b?.map(key));
  return [...new Set(a)].filter((item) => !known.has(key(item)));
}

/** What a change took out of a list and what it brought; a repeat in the old list counts as taken out. */
export function removedAndNewArrayValues<T>(before: readonly T[], after: readonly T[]): [removed: T[], added: T[]] {
  const removed = before.filter((item, index) => !after.includes(item) || before.indexOf(item) < index);
  return [[...new Set(removed)], arrayDiff(after, before)];
}

/** Cuts a list into lists of at most so many items. */
export function toPortions<T>(items: readonly T[], size: number): T[][] {
  const portions: T[][] = [];
  for (let start = 0; start < items.length; start += size) portions.push(items.slice(start, start + size));
  return portions;
}

/** In the order in which the first of each group comes. */
export function groupBy<Key, Item>(items: readonly Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>();
  for (const item of items) {
    const group = groups.get(keyOf(item));
    if (group) group.push(item);
    else groups.set(keyOf(item), [item]);
  }
  return groups;
}

export function mapValues<Value, Result>(
  values: Readonly<Record<string, Value>> = {},
  change: (value: Value) => Result,
): Record<string, Result> {
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, change(value)]));
}

/** Also drops empty values. */
export function removeDuplicates<T>(items: readonly (T | null | undefined | false | 0 | '')[]): T[] {
  return [...new Set(items)].filter((item): item is T => Boolean(item));
}

/** Puts the item into the given list, before its equals; an empty list is left alone and a new one returned. */
export function insertIntoSortedArray<T>(sorted: T[], item: T, compare: (a: T, b: T) => number): T[] {
  if (sorted.length === 0) return [item];
  const index = sorted.findIndex((element) => compare(item, element) <= 0);
  sorted.splice(index < 0 ? sorted.length : index, 0, item);
  return sorted;
}

/** Changes a value deep inside a record in place, creating the records on the way to it. */
export function updateObjVal<T>(
  record: object,
  path: readonly [string, ...string[]],
  defaultValue: T,
  update: (value: T) => T,
): void {
  const [key, next, ...rest] = path;
  const value: unknown = Object.hasOwn(record, key) ? Reflect.get(record, key) : undefined;
  if (next === undefined) {
    // The caller knows what its path leads to.
    setOwn(record, key, update((value as T | null | undefined) ?? defaultValue));
    return;
  }
  const inner = isContainer(value) ? value : {};
  if (inner !== value) setOwn(record, key, inner);
  updateObjVal(inner, [next, ...rest], defaultValue, update);
}

/** Takes an id out of a selection, or adds it. */
export function toggleId(ids: readonly string[], id: string, place: 'first' | 'last' = 'last'): string[] {
  if (ids.includes(id)) return ids.filter((other) => other !== id);
  return place === 'first' ? [id, ...ids] : [...ids, id];
}

/** A copy with the white space around its texts taken off. */
export function trimObjectProperties<T extends object>(record: T): T {
  const trimmed = { ...record };
  for (const [key, value] of Object.entries(record)) {
    if (typeof value === 'string') setOwn(trimmed, key, value.trim());
  }
  return trimmed;
}

/** Visits every day of a range, the last one included. */
export function dateRangeIteration(
  range: DateRange,
  visit: (day: string) => void,
  readFormat?: string,
  outputFormat?: string,
): void {
  const end = toDay(range.end, readFormat);
  for (let day = toDay(range.start, readFormat); day && day <= end; day = addDays(day, 1)) {
    visit(outputFormat ? dayjs(day).format(outputFormat) : day);
  }
}

/** An immutable map from days to their entries, as the store keeps them. */
export interface DayMap<Entry> {
  get(day: string): Entry | undefined;
  set(day: string, entry: Entry): this;
  delete(day: string): this;
}

/** Takes the days of the range from the fresh map; days that it lacks are gone. */
export function mergeDateRange<Days extends DayMap<unknown>>(range: DateRange, current: Days, fresh: Days): Days {
  let merged = current;
  dateRangeIteration(range, (day) => {
    const entry = fresh.get(day);
    merged = entry === undefined ? merged.delete(day) : merged.set(day, entry);
  });
  return merged;
}

export function isContainer(value: unknown): value is object {
  return typeof value === 'object' && value !== null;
}

/** Keys come from stored data: "__proto__" must be a key like any other. */
function setOwn(record: object, key: string, value: unknown): void {
  Object.defineProperty(record, key, { value, writable: true, enumerable: true, configurable: true });
}
