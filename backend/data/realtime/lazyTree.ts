import type { Path } from './paths';
import { createPathMap } from './pathMap';
import type { Row } from './rows';
import { createTree, type Tree } from './tree';

/** Rows whose records stand in the same branch, still to be parsed. */
interface Group {
  branch: Path;
  records: [key: string, json: string][];
}

/** For so many milliseconds others may have to wait while the rest is parsed. */
const SLICE = 10;

/**
 * A tree from its rows, in the order of their paths. Parsing is most of the work of a start with many records, so a
 * branch is parsed when somebody first comes near it, and the rest little by little. What lies further up always goes
 * first, because rows further down are newer.
 */
export function createLazyTree(rows: Iterable<Row>): Tree {
  const tree = createTree();
  const places = createPathMap<Group>();
  const waiting = new Set<Group>();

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
      const branch = place.split('/').slice(1);
      group = places.getOrCreate(branch, () => ({ branch, records: [] }));
      waiting.add(group);
    }
    group.records.push([path.slice(end + 1), json]);
  }

  function parse(group: Group, until = Infinity): void {
    const { branch, records } = group;
    let count = 0;
    for (const [key, json] of records) {
      tree.put([...branch, key], JSON.parse(json));
      if (++count % 100 === 0 && performance.now() > until) break;
    }
    records.splice(0, count);
    if (records.length > 0) return;
    places.delete(branch);
    waiting.delete(group);
  }

  function parseAround(path: Path): void {
    if (waiting.size > 0) for (const found of places.touching(path)) parse(found);
  }

  function parseRest(): void {
    const until = performance.now() + SLICE;
    for (const next of waiting) {
      parse(next, until);
      if (performance.now() > until) break;
    }
    if (waiting.size > 0) setImmediate(parseRest).unref();
  }
  setImmediate(parseRest).unref();

  return {
    get(path) {
      parseAround(path);
      return tree.get(path);
    },
    put(path, value) {
      parseAround(path);
      tree.put(path, value);
    },
    topOf(path) {
      parseAround(path);
      return tree.topOf(path);
    },
  };
}
