import type { DatabaseQuery, Json } from '../contracts';
import { createIndexes } from './indexes';
import { compareKeys, compareValues } from './order';
import { createTree, type Tree } from './tree';
import { createWindow } from './window';

const people = (count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [`p${i}`, { age: (i * 7) % 50, name: `n${i % 90}` }]));

const few: Json = { a: { age: 20 }, b: { age: 10 }, c: { age: 30 }, d: { age: 20 }, e: { age: 'x' }, f: { name: 'F' } };

test.each<[string, DatabaseQuery, string]>([
  ['everything in an order', { i: 'age' }, 'a b c d e f'],
  ['first ones', { i: 'age', l: 2, vf: 'l' }, 'b f'],
  ['last ones', { i: 'age', l: 2, vf: 'r' }, 'c e'],
  ['a range', { i: 'age', sp: 20, sin: true, ep: 30, ein: true }, 'a c d'],
  ['after a value', { i: 'age', sp: 20, sn: '[MAX_NAME]', sin: false }, 'c e'],
  ['before a value', { i: 'age', ep: 20, en: '[MIN_NAME]', ein: false }, 'b f'],
  ['from a value and key', { i: 'age', sp: 20, sn: 'd', sin: true, l: 2, vf: 'l' }, 'c d'],
  ['after a value and key', { i: 'age', sp: 20, sn: 'a', sin: false, l: 1, vf: 'l' }, 'd'],
  ['equal to nothing', { i: 'age', sp: null, sin: true, ep: null, ein: true }, 'f'],
  ['keys', { i: '.key', sp: 'b', sin: false, ep: 'd', ein: true }, 'c d'],
  ['no order, but a limit', { l: 2, vf: 'r' }, 'e f'],
])('shows %s', (_name, query, expected) => {
  const tree = createTree();
  tree.put(['people'], few);
  const keys = createIndexes(tree, () => false).select(['people'], createWindow(query));
  expect(keys.sort().join(' ')).toBe(expected);
});

test('sorted lists of large collections stay right through all kinds of changes', () => {
  const tree = createTree();
  const indexes = createIndexes(tree, () => true);
  indexes.put(['x', 'people'], people(2500));
  const queries: DatabaseQuery[] = [
    { i: 'age', l: 40, vf: 'r' },
    { i: 'age', sp: 12, ep: 14 },
    { i: 'name', sp: 'n5', l: 30, vf: 'l' },
    { i: '.key', l: 20, vf: 'r' },
  ];
  const check = () => {
    for (const query of queries) {
      const keys = indexes.select(['x', 'people'], createWindow(query));
      expect(keys).toEqual(fromScratch(tree, query));
    }
  };
  check();
  for (let i = 0; i < 300; i++) {
    const person = ['x', 'people', `p${(i * 37) % 2600}`];
    if (i % 4 === 0) indexes.put(person, null);
    else if (i % 4 === 1) indexes.put([...person, 'age'], i % 50);
    else if (i % 4 === 2) indexes.put([...person, 'name'], null);
    else indexes.put(person, { age: 13, name: 'n5' });
    if (i % 30 === 0) check();
  }
  indexes.put(['x'], { people: people(2100) });
  check();
  indexes.put(['x'], null);
  check();
});

/** The same selection by another way: everything is compared with everything. */
function fromScratch(tree: Tree, { i = '.key', sp, ep, l = Infinity, vf }: DatabaseQuery): string[] {
  const all = Object.entries(tree.get(['x', 'people']) ?? {}).map(([key, child]: [string, Json]) => ({
    key,
    value: i === '.key' ? null : (Object(child)[i] ?? null),
  }));
  const shown = all
    .filter(({ value }) => sp === undefined || compareValues(value, sp) >= 0)
    .filter(({ value }) => ep === undefined || compareValues(value, ep) <= 0)
    .sort((a, b) => compareValues(a.value, b.value) || compareKeys(a.key, b.key))
    .map(({ key }) => key);
  return vf === 'r' ? shown.slice(-l) : shown.slice(0, l);
}
