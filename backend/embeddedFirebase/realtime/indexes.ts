import type { Json } from '../contracts';
import { compareKeys, compareValues } from './order';
import type { Path } from './paths';
import { createPathMap } from './pathMap';
import { entryOf, type Entry, type Tree } from './tree';
import { compareEntries, countWhile, type Window } from './window';

export interface Indexes {
  /** The keys of the children that a window shows. */
  select(path: Path, window: Window): string[];
  /** Changes the tree and carries the indexes along. */
  put(path: Path, value: Json): void;
}

interface Collection {
  path: Path;
  /** The sorted children by order. */
  orders: Map<string, Entry[]>;
}

/** Below this number of children a look at all of them is quick enough. */
export const WORTH_AN_INDEX = 2000;

/** Sorted lists of large collections, made when first asked for and shared by everybody who asks in the same order. */
export function createIndexes(tree: Tree, isIndexed: (path: Path, order: string) => boolean): Indexes {
  const collections = createPathMap<Collection>();

  return {
    select(path, window) {
      const sorted = collections.get(path)?.orders.get(window.order);
      if (sorted) return keysOf(window.cut(sorted));

      const entries = tree.entries(path, window.order);
      if (entries.length >= WORTH_AN_INDEX && isIndexed(path, window.order)) {
        const all = sortEntries(entries);
        collections.getOrCreate(path, () => ({ path, orders: new Map() })).orders.set(window.order, all);
        return keysOf(window.cut(all));
      }
      const shown = entries.filter(window.includes);
      return keysOf(window.limited ? window.cut(shown.sort(compareEntries)) : shown);
    },
    put(path, value) {
      const moves: (() => void)[] = [];
      for (const collection of collections.touching(path)) {
        const key = path[collection.path.length];
        if (key === undefined) collections.delete(collection.path);
        else moves.push(trackChild(tree, collection, key));
      }
      tree.put(path, value);
      for (const move of moves) move();
    },
  };
}

const keysOf = (entries: readonly Entry[]) => entries.map((entry) => entry.key);

/** Children come almost sorted by their keys and often share a value, as the work days of a day do. */
function sortEntries(entries: Entry[]): Entry[] {
  const groups = new Map<Json, { value: Json; entries: Entry[] }>();
  for (const entry of entries.sort((a, b) => compareKeys(a.key, b.key))) {
    const { value } = entry;
    const group = groups.get(value);
    if (group) group.entries.push(entry);
    else groups.set(value, { value, entries: [entry] });
  }
  return [...groups.values()].sort((a, b) => compareValues(a.value, b.value)).flatMap((group) => group.entries);
}

/** To be called before the child changes; the function that it returns then moves the child to its new places. */
function trackChild(tree: Tree, { path, orders }: Collection, key: string): () => void {
  const place = (order: string) => {
    const child = tree.get([...path, key]);
    return child === null ? undefined : entryOf(order, key, child);
  };
  const before = [...orders.keys()].map(place);
  return () => {
    [...orders].forEach(([order, sorted], i) => {
      const [from, to] = [before[i], place(order)];
      if (from && to && compareEntries(from, to) === 0) return;
      if (from) sorted.splice(positionOf(sorted, from), 1);
      if (to) sorted.splice(positionOf(sorted, to), 0, to);
    });
  };
}

const positionOf = (sorted: readonly Entry[], entry: Entry) =>
  countWhile(sorted, (other) => compareEntries(other, entry) < 0);
