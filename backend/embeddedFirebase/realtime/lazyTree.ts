import type { Path } from './paths';
import { createPathMap } from './pathMap';
import type { Row } from './rows';
import { childOf, createTree, type Entry, type Tree } from './tree';

export interface LazyTree extends Tree {
  /** The branches in which at least so many records stand. */
  largeBranches(size: number): Path[];
  /** What stands at a path as JSON. A record that is a text need not be parsed for that. */
  text(path: Path): string;
  /** Turns records that were parsed before a time back into text, the earliest first and at most so many. */
  pack(before: number, most: number): void;
}

/** Rows whose records stand in the same branch, still to be parsed. */
interface Group {
  branch: Path;
  records: Map<string, string>;
}

/**
 * A tree from its rows, in the order of their paths. Parsed records take several times the room of their text, and most of
 * them are years old, so each is parsed when somebody first comes near it. What lies further up always goes first, because
 * rows further down are newer.
 */
export function createLazyTree(rows: Iterable<Row>): LazyTree {
  const tree = createTree();
  const places = createPathMap<Group>();
  const groupAt = (branch: Path) => places.getOrCreate(branch, () => ({ branch, records: new Map() }));
  const parsed: { branch: Path; key: string; at: number }[] = [];

  let place: string | undefined;
  let group: Group | undefined;
  for (const { path, json } of rows) {
    const end = path.lastIndexOf('/');
    if (end === -1) {
      tree.put([], JSON.parse(json));
      continue;
    }
    if (!group || place !== path.slice(0, end)) {
      place = path.slice(0, end);
      group = groupAt(place.split('/').slice(1));
    }
    group.records.set(path.slice(end + 1), json);
  }

  function parse(from: Group, key: string): void {
    const json = from.records.get(key);
    if (json === undefined) return;
    tree.put([...from.branch, key], JSON.parse(json));
    parsed.push({ branch: from.branch, key, at: Date.now() });
    from.records.delete(key);
    if (from.records.size === 0) places.delete(from.branch);
  }

  function parseAround(path: Path): void {
    for (const found of places.touching(path)) {
      const key = path[found.branch.length];
      for (const one of key === undefined ? found.records.keys() : [key]) parse(found, one);
    }
  }

  return {
    largeBranches: (size) =>
      places
        .touching([])
        .filter(({ records }) => records.size >= size)
        .map(({ branch }) => branch),
    get(path) {
      parseAround(path);
      return tree.get(path);
    },
    text(path) {
      const json = places.get(path.slice(0, -1))?.records.get(path.at(-1) ?? '');
      const isWhole = json !== undefined && places.touching(path).every(({ branch }) => branch.length < path.length);
      if (isWhole) return json;
      parseAround(path);
      return JSON.stringify(tree.get(path));
    },
    pack(before, most) {
      const due = parsed.slice(0, most).filter(({ at }) => at < before);
      for (const { branch, key } of parsed.splice(0, due.length)) {
        const path = [...branch, key];
        const record = tree.get(path);
        // It may be gone, or packed with a record further up.
        if (record === null) continue;
        tree.put(path, null);
        groupAt(branch).records.set(key, JSON.stringify(record));
      }
    },
    put(path, value) {
      parseAround(path);
      tree.put(path, value);
    },
    entries(path, order) {
      const here = places.get(path);
      for (const found of places.touching(path)) {
        const key = path[found.branch.length];
        if (key !== undefined) parse(found, key);
        else if (found !== here) parseAround(found.branch);
      }
      const unparsed: Entry[] = [];
      const readValue = here && valueReader(order);
      if (readValue) {
        const older = tree.get(path);
        for (const [key, json] of here.records) {
          // A row further up may hold an earlier version, which must not count as well.
          const value = childOf(older, key) === null ? readValue(json) : undefined;
          if (value === undefined) parse(here, key);
          else unparsed.push({ key, value });
        }
      } else parseAround(path);
      return tree.entries(path, order).concat(unparsed);
    },
    topOf(path) {
      parseAround(path);
      return tree.topOf(path);
    },
  };
}

/**
 * Finds what a record has in an order without parsing it, in a tenth of the time: null for nothing, undefined where only
 * parsing tells. Orders by something else than a field are rare where there are many records.
 */
function valueReader(order: string): ((json: string) => string | null | undefined) | undefined {
  if (!/^\w+$/.test(order)) return undefined;
  // Behind a second brace the field may belong to something inside of the record.
  const field = new RegExp(`^\\{(?:[^{]*?,)?"${order}":"([^"\\\\]*)"`);
  // A slice of a text would keep all of it in memory.
  const copies = new Map<string, string>();
  return (json) => {
    const value = field.exec(json)?.[1];
    if (value === undefined) return json.startsWith('{') && !json.includes(`"${order}":`) ? null : undefined;
    if (!copies.has(value)) copies.set(value, Buffer.from(value).toString());
    return copies.get(value);
  };
}
