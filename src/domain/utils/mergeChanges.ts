import { deepEqual, isContainer } from './collections';

/** Both databases refuse undefined, also inside of lists. */
export function withoutUndefined<Stored>(record: Stored): Stored {
  return JSON.parse(JSON.stringify(record));
}

/** A record as the Realtime Database gives it back: it stores nothing that is empty. */
export function withoutEmpty<Stored>(record: Stored): Stored {
  return record && JSON.parse(JSON.stringify(record, (_, value: unknown) => (isEmpty(value) ? undefined : value)));
}

/** What an editor changed of a record since it opened it; undefined is what it took away. */
export function changedFields<Edited extends object>(opened: Edited, edited: Edited): Partial<Edited> {
  const changes: Partial<Edited> = {};
  for (const field in { ...opened, ...edited }) {
    if (!deepEqual(asStored(opened[field]), asStored(edited[field]))) changes[field] = edited[field];
  }
  return changes;
}

/**
 * Lays an edited list over the stored one, on which others may have worked meanwhile. Items are the same when they have the
 * same value under the key.
 */
export function mergeLists<Item extends object>(
  stored: readonly Item[],
  opened: readonly Item[],
  edited: readonly Item[],
  key: keyof Item,
): Item[] {
  const [now, before] = [stored, opened].map((items) => new Map(items.map((item) => [item[key], item])));
  const merged = edited.flatMap((item) => {
    const [held, was] = [now?.get(item[key]), before?.get(item[key])];
    if (held)
      return { ...held, ...(was ? layChanges(held as Fields, was as Fields, item as Fields, INNER_LISTS) : item) };
    // Somebody else deleted it. What was written into it since must not be lost.
    return was && deepEqual(was, item) ? [] : item;
  });
  const editedKeys = new Set(edited.map((item) => item[key]));
  return [...merged, ...stored.filter((item) => !before?.has(item[key]) && !editedKeys.has(item[key]))];
}

/** The same for a choice of ids: what others ticked or unticked meanwhile stays so. */
export function mergeIds(stored: Ids = [], opened: Ids = [], edited: Ids = []): string[] {
  return mergeLists(toItems(stored), toItems(opened), toItems(edited), 'id').map(({ id }) => id);
}

/**
 * The fields that several people fill: lists by the key that names their items, or "ids" for a choice of ids, "idsOrAll" where
 * none stands for everybody; "text" by lines.
 */
export type Lists = Readonly<Record<string, string>>;

/** Of an instruction. */
const INNER_LISTS: Lists = { media: 'id', assignedEmployees: 'ids' };

type Fields = Record<string, unknown>;

/** What an editor's changes make of a record as it is stored now; undefined is what they take away. */
export function layChanges(stored: Fields, opened: Fields, edited: Fields, lists: Lists): Fields {
  const changes = changedFields(opened, edited);
  for (const field in changes) {
    const key = lists[field];
    if (key) changes[field] = mergeField(key, stored[field], opened[field], edited[field]);
  }
  return changes;
}

/** What a field of many hands becomes when an edit is laid over it. */
export function mergeField(key: string, stored: unknown, opened: unknown, edited: unknown): unknown {
  if (key === 'text') return mergeTexts(String(stored ?? ''), String(opened ?? ''), String(edited ?? ''));
  const [now, before, after] = [stored, opened, edited].map(toList) as [never[], never[], never[]];
  if (key === 'idsOrAll') {
    if (after.length === 0 || (now.length === 0 && before.length > 0)) return null;
    // Two people who each take one of two away mean nobody less than everybody.
    const chosen = mergeIds(now, before, after);
    return chosen.length > 0 ? chosen : after;
  }
  return key === 'ids' ? mergeIds(now, before, after) : mergeLists(now, before, after, key as never);
}

/** Lists of the Realtime Database may come back as objects, and older records hold a single item in place of some. */
function toList(value: unknown): unknown[] {
  if (isEmpty(value)) return [];
  return Array.isArray(value) || (isContainer(value) && '0' in value) ? Object.values(value) : [value];
}

/** The lines of both people stand, one after the other where they changed the same place. */
function mergeTexts(stored: string, opened: string, edited: string): string {
  const before = opened.split('\n');
  const theirs = findChange(before, stored.split('\n'));
  const own = findChange(before, edited.split('\n'));
  // Also after an earlier try that arrived.
  own.lines = own.lines.filter((line) => !theirs.lines.includes(line));
  const [first, second] = own.start < theirs.start ? [own, theirs] : [theirs, own];
  const merged = [
    ...before.slice(0, first.start),
    ...first.lines,
    ...before.slice(first.end, second.start),
    ...second.lines,
    ...before.slice(Math.max(first.end, second.end)),
  ];
  return merged.join('\n').trim();
}

/** What took the place of which lines. */
function findChange(before: readonly string[], after: readonly string[]) {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start++;
  let rest = 0;
  while (rest < shorter - start && before.at(-1 - rest) === after.at(-1 - rest)) rest++;
  return { start, end: before.length - rest, lines: after.slice(start, after.length - rest) };
}

/**
 * What an edit has to be compared with: the record as it was `opened`, null for a new one. After tries of which nobody knows
 * whether they arrived, a field that is neither as opened nor as `sent` has been changed by somebody since, and stays.
 */
export function startOfEdit<Edited extends object>(
  stored: Edited,
  opened: Edited | null,
  sent: readonly Edited[],
  edited: Edited,
  lists: Lists,
): Edited {
  const now = stored as Fields;
  // A new record is there only because a try has arrived.
  const [before = null, ...tries] = [...(opened ? [opened] : []), ...sent] as Fields[];
  const start = (field: string): unknown => {
    const key = lists[field];
    const fieldsSent = tries.map((version) => version[field]);
    if (key && tries.length > 0) return startOfField(key, now[field], before?.[field], fieldsSent);
    if (key) return before?.[field];
    const versions = [before?.[field], ...fieldsSent];
    const isOwn = versions.some((version) => deepEqual(asStored(version), asStored(now[field])));
    return isOwn || !before ? now[field] : versions.at(-1);
  };
  return Object.fromEntries(Object.keys({ ...before, ...edited }).map((field) => [field, start(field)])) as Edited;
}

/** The same for a field of many hands, line by line or item by item. */
function startOfField(key: string, stored: unknown, opened: unknown, sent: readonly unknown[]): unknown {
  if (key === 'text') {
    return sent.findLast((text) => hasArrived(toLines(stored), toLines(opened), toLines(text))) ?? opened;
  }
  const isChoice = key === 'ids' || key === 'idsOrAll';
  const byKey = (value: unknown) =>
    new Map(toList(value).map((item) => [isChoice ? item : (item as Fields)[key], item] as const));
  const now = byKey(stored);
  const before = byKey(opened);
  const tries = sent.map(byKey);
  return [...new Set([before, ...tries].flatMap((items) => [...items.keys()]))].flatMap((id) => {
    const [held, was] = [now.get(id), before.get(id)];
    const own = tries.flatMap((items) => items.get(id) ?? []) as Fields[];
    // What is gone was taken away by somebody else, unless an own try did so, or it never arrived.
    if (!held) return was && own.length === tries.length ? [was] : [];
    if (isChoice) return [held];
    return [startOfEdit(held as Fields, (was ?? null) as Fields | null, own, own.at(-1) ?? {}, INNER_LISTS)];
  });
}

/** Whether a text holds what an earlier try made of it, perhaps with corrections since. */
function hasArrived(stored: Lines, opened: Lines, sent: Lines): boolean {
  const added = sent.filter((line) => !opened.includes(line));
  const removed = opened.filter((line) => !sent.includes(line));
  const isThere = (line: string) => stored.some((other) => isAlike(other, line));
  return added.every(isThere) && !removed.some((line) => stored.includes(line));
}

/** Whether a correction of a line has left at least half of it, at its beginning and its end. */
function isAlike(corrected: string, line: string): boolean {
  const { start, end } = findChange([...line], [...corrected]);
  return 2 * (end - start) <= line.length;
}

type Lines = readonly string[];

const toLines = (text: unknown): Lines => String(text ?? '').split('\n');

type Ids = readonly string[];

const toItems = (ids: Ids) => ids.map((id) => ({ id }));

/** Neither empty lists nor undefined are stored. */
const asStored = (value: unknown): unknown => (isEmpty(value) ? null : value);

const isEmpty = (value: unknown): boolean => value == null || (Array.isArray(value) && value.length === 0);
