import { isContainer } from './collections';

/** The lists that members write, in jobs, work days and their notes. */
const LISTS = ['tasks', 'breaks', 'notes', 'editHistory', 'media', 'assignedEmployees'];

/**
 * No rule can forbid a gap in a list, and with one the database hands out an array with holes or a record in its place.
 * A record without gaps is returned as it is.
 */
export function withLists<Stored>(record: Stored): Stored {
  if (!isContainer(record)) return record;
  let mended = record;
  for (const field of LISTS) {
    const stored: unknown = Reflect.get(record, field);
    // Older records hold a text or a single picture here.
    if (!isContainer(stored) || isWhole(stored) || !(Array.isArray(stored) || '0' in stored)) continue;
    const items = Object.values(stored).flatMap((item: unknown) => (item === null ? [] : [withLists(item)]));
    mended = { ...mended, [field]: items };
  }
  return mended;
}

/** The same for records by id; none at all are an empty map. */
export function eachWithLists<Stored>(records: Readonly<Record<string, Stored>> | null): Record<string, Stored> {
  return Object.fromEntries(Object.entries(records ?? {}).map(([id, record]) => [id, withLists(record)]));
}

/** Makes no copies: a pay period has thousands of records, and hardly ever a gap. */
function isWhole(list: object): boolean {
  if (!Array.isArray(list)) return false;
  for (const item of list) if (item == null || withLists(item) !== item) return false;
  return true;
}
