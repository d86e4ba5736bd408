/** Lists of record ids under the id of an employee or a job. An id stands in a list once; empty lists go. */
export type IdLists = Readonly<Record<string, string[]>>;

export function withId(lists: IdLists = {}, key: string, id: string): Record<string, string[]> {
  const list = listAt(lists, key);
  return list.includes(id) ? { ...lists } : { ...lists, [key]: [...list, id] };
}

export function withoutId(lists: IdLists = {}, key: string, id: string): Record<string, string[]> {
  const list = listAt(lists, key).filter((item) => item !== id);
  return list.length > 0 ? { ...lists, [key]: list } : withoutKey(lists, key);
}

export function withoutKey<T>(map: Readonly<Record<string, T>> = {}, key: string): Record<string, T> {
  const { [key]: _, ...rest } = map;
  return rest;
}

/** Members write the keys: "constructor" must be one like any other. */
const listAt = (lists: IdLists, key: string) => (Object.hasOwn(lists, key) ? lists[key] : undefined) ?? [];
