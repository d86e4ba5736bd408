/** Keys with whether each is checked. */
export type SelectionMap = Record<string, boolean>;

export function isAllSelected(map: SelectionMap): boolean {
  const values = Object.values(map);
  return values.length > 0 && values.every(Boolean);
}

const setAll = (map: SelectionMap, checked: boolean): SelectionMap =>
  Object.fromEntries(Object.keys(map).map((key) => [key, checked]));

export const toggleAll = (map: SelectionMap): SelectionMap => setAll(map, !isAllSelected(map));

/** In single selection the key is the only one that can be checked afterwards. */
export const toggleKey = (map: SelectionMap, key: string, multiSelect: boolean): SelectionMap => ({
  ...(multiSelect ? map : setAll(map, false)),
  [key]: !map[key],
});
