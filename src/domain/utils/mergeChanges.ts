import { deepEqual, isContainer } from './collections';
import { mergeTexts } from './mergeTexts';

/** Both databases refuse undefined, also inside of lists. */
export function withoutUndefined<Stored>(record: Stored): Stored {
  return JSON.parse(JSON.stringify(record));
}

/** A record as the Realtime Database gives it back: it stores nothing that is empty. */
export function withoutEmpty<Stored>(record: Stored): Stored {
  return record && JSON.parse(JSON.stringify(record, (_, value: unknown) => (isEmpty(value) ? undefined : value)));
}

/**
 * Groups of fields that mean something only together, such as an amount and its kind: whoever changes one of them writes all,
 * or two people at once would make what nobody chose.
 */
export type Together<Edited = Fields> = readonly (readonly (keyof Edited)[])[];

/** What an editor changed of a record since it opened it; undefined is what it took away. */
export function changedFields<Edited extends object>(
  opened: Edited,
  edited: Edited,
  together: Together<Edited> = [],
): Partial<Edited> {
  const changes: Partial<Edited> = {};
  for (const field in { ...opened, ...edited }) {
    if (!deepEqual(asStored(opened[field]), asStored(edited[field]))) changes[field] = edited[field];
  }
  for (const group of together) {
    if (group.some((field) => field in changes)) for (const field of group) changes[field] = edited[field];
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
  together: Together<Item> = [],
): Item[] {
  const [now, before] = [stored, opened].map((items) => new Map(items.map((item) => [item[key], item])));
  const merged = edited.flatMap((item) => {
    const [held, was] = [now?.get(item[key]), before?.get(item[key])];
    if (held) {
      const lay = (before: Item) =>
        layChanges(held as Fields, before as Fields, item as Fields, INNER_LISTS, together as Together);
      return { ...held, ...(was ? lay(was) : item) };
    }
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

/**
 * What an editor's changes make of a record as it is stored now; undefined is what they take away. What goes `together` does
 * so in the items of its lists, too.
 */
export function layChanges(
  stored: Fields,
  opened: Fields,
  edited: Fields,
  lists: Lists,
  together: Together = [],
): Fields {
  const changes = changedFields(opened, edited, together);
  for (const field in changes) {
    const key = lists[field];
    if (key) changes[field] = mergeField(key, stored[field], opened[field], edited[field], together);
  }
  return changes;
}

/** Of what a new record began with, only what somebody else has stored gives way to that. */
export const whereStored = (filledIn: Fields, stored: Fields = {}): Fields =>
  Object.fromEntries(Object.entries(filledIn).filter(([field]) => !isEmpty(stored[field])));

/** What a field of many hands becomes when an edit is laid over it. */
export function mergeField(
  key: string,
  stored: unknown,
  opened: unknown,
  edited: unknown,
  together: Together = [],
): unknown {
  if (key === 'text') return mergeTexts(String(stored ?? ''), String(opened ?? ''), String(edited ?? ''));
  const [now, before, after] = [stored, opened, edited].map(toList) as [never[], never[], never[]];
  if (key === 'idsOrAll') {
    if (after.length === 0 || (now.length === 0 && before.length > 0)) return null;
    // Two people who each take one of two away mean nobody less than everybody.
    const chosen = mergeIds(now, before, after);
    return chosen.length > 0 ? chosen : after;
  }
  return key === 'ids' ? mergeIds(now, before, after) : mergeLists(now, before, after, key as never, together as never);
}

/** Lists of the Realtime Database may come back as objects, and older records hold a single item in place of some. */
function toList(value: unknown): unknown[] {
  if (isEmpty(value)) return [];
  return Array.isArray(value) || (isContainer(value) && '0' in value) ? Object.values(value) : [value];
}

type Ids = readonly string[];

const toItems = (ids: Ids) => ids.map((id) => ({ id }));

/** Neither empty lists nor undefined are stored. */
const asStored = (value: unknown): unknown => (isEmpty(value) ? null : withoutEmpty(value));

const isEmpty = (value: unknown): boolean => value == null || (Array.isArray(value) && value.length === 0);
