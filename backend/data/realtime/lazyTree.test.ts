/*
 * Checks that a lazy tree is indistinguishable from one into which every row was parsed at once,
 * in several orders and both before and after a write.
 */
import { createLazyTree } from './lazyTree';
import type { Row } from './rows';
import { createTree } from './tree';

/**
 * The rows stand in the order of their paths, as the lazy tree expects. Some lie in wait for
 * shortcuts through the raw JSON: "eve" has a key and a text that look like a name, "gone" is
 * removed by a later row, and "ida" gets a newer name from a row further down.
 */
const rows: Row[] = [
  ['/people', { old: { name: 'Old' }, gone: { name: 'Gone' } }],
  ['/people/ann', { age: 3, name: 'Ann', boss: { name: 'Zoe' } }],
  ['/people/ben', { boss: { name: 'Zoe' }, name: 'Ben' }],
  ['/people/cid', { boss: { name: 'Zoe' } }],
  ['/people/dan', { age: 4 }],
  ['/people/eve', { '"name': 'Zoe', note: '"name":"Zoe"', name: '"Eve" \\' }],
  ['/people/fay', { name: 'A name that is longer than the others' }],
  ['/people/gil', { name: 5 }],
  ['/people/gone', null],
  ['/people/hal', 'text'],
  ['/people/ida', { name: 'Ida' }],
  ['/people/ida/name', 'Iris'],
].map(([path, value]) => ({ path: String(path), json: JSON.stringify(value) }));

test.each(['name', 'age', 'boss/name', '.key', '.value'])(
  'children count in the order "%s" as when parsed',
  (order) => {
    const parsed = createTree();
    for (const { path, json } of rows) parsed.put(path.split('/').slice(1), JSON.parse(json));
    // Sorted by key, so that the sequence in which the trees list their entries does not matter.
    const sorted = (tree: typeof parsed) => tree.entries(['people'], order).sort((a, b) => (a.key < b.key ? -1 : 1));
    const lazy = createLazyTree(rows);
    expect(sorted(lazy)).toEqual(sorted(parsed));
    lazy.put(['people', 'ben', 'name'], 'Bob');
    parsed.put(['people', 'ben', 'name'], 'Bob');
    expect(sorted(lazy)).toEqual(sorted(parsed));
    expect(lazy.get([])).toEqual(parsed.get([]));
  },
);
