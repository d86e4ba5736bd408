import { deepEqual } from './collections';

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
    if (held) return { ...held, ...(was ? changedFields(was, item) : item) };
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

/** The fields of a record that are lists: by the key that names their items, or "ids" for a choice of ids. */
export type Lists = Readonly<Record<string, string>>;

type Fields = Record<string, unknown>;

/** What an editor's changes make of a record as it is stored now; undefined is what they take away. */
export function layChanges(stored: Fields, opened: Fields, edited: Fields, lists: Lists): Fields {
  const changes = changedFields(opened, edited);
  for (const field in changes) {
    const key = lists[field];
    if (key && edited[field]) changes[field] = mergeField(key, [stored[field], opened[field], edited[field]]);
  }
  return changes;
}

function mergeField(key: string, versions: [unknown, unknown, unknown]): unknown[] {
  // Lists of the Realtime Database may come back as objects.
  const [stored, opened, edited] = versions.map((list) => Object.values(list ?? [])) as [never[], never[], never[]];
  return key === 'ids' ? mergeIds(stored, opened, edited) : mergeLists(stored, opened, edited, key as never);
}

type Ids = readonly string[];

const toItems = (ids: Ids) => ids.map((id) => ({ id }));

/** Neither empty lists nor undefined are stored. */
const asStored = (value: unknown): unknown => (isEmpty(value) ? null : value);

const isEmpty = (value: unknown): boolean => value == null || (Array.isArray(value) && value.length === 0);
