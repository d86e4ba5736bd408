/*
 * Holds a lazy tree against one that parsed the same rows at once, which gives the expected
 * answers. Writes and packing come between the reads, since outdated text would show only then.
 * The last test tells by object identity whether a record was parsed anew.
 */
import { createLazyTree } from './lazyTree';
import type { Row } from './rows';
import { createTree, type Tree } from './tree';

/**
 * The order matters: ann is "Ann" and not "Earlier" because her own row comes later. In eve a key
 * and a note resemble the name field, and the real name has escapes, so only parsing finds it.
 */
const rows: Row[] = [
  ['/people', { old: { name: 'Old' }, ann: { name: 'Earlier' }, gone: { name: 'Gone' } }],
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

function parseAll(): Tree {
  const tree = createTree();
  for (const { path, json } of rows) tree.put(path.split('/').slice(1), JSON.parse(json));
  return tree;
}

/**
 * The lazy tree appends entries that are still text, so the lists compare only once sorted by key.
 */
const sorted = (tree: Tree, order: string) => tree.entries(['people'], order).sort((a, b) => (a.key < b.key ? -1 : 1));

test.each(['name', 'age', 'boss/name', '.key', '.value'])(
  'children count in the order "%s" as when parsed',
  (order) => {
    const parsed = parseAll();
    const lazy = createLazyTree(rows);
    expect(sorted(lazy, order)).toEqual(sorted(parsed, order));
    // In the order "age" ben is still text here, so the write must parse him first.
    lazy.put(['people', 'ben', 'name'], 'Bob');
    parsed.put(['people', 'ben', 'name'], 'Bob');
    expect(sorted(lazy, order)).toEqual(sorted(parsed, order));
    expect(lazy.get([])).toEqual(parsed.get([]));
  },
);

test('records read the same as texts, and after they were changed and packed again', () => {
  const [parsed, lazy] = [parseAll(), createLazyTree(rows)];
  const paths = [...rows.map(({ path }) => path.split('/').slice(1)).reverse(), ['nobody']];
  for (const most of [0, 1, 3, Infinity]) {
    lazy.pack(Infinity, most);
    expect(sorted(lazy, 'name')).toEqual(sorted(parsed, 'name'));
    for (const path of paths) expect(JSON.parse(lazy.text(path))).toEqual(parsed.get(path));
    for (const tree of [parsed, lazy]) {
      // Each round writes another name, so text left from an earlier round would differ.
      tree.put(['people', 'ida', 'name'], `Ida ${most}`);
      tree.put(['people', 'dan'], most === 1 ? null : { age: 5 });
    }
  }
});

test('a record is kept parsed only for a while', () => {
  const lazy = createLazyTree(rows.slice(1));
  const ann = lazy.get(['people', 'ann']);
  // No record was parsed before time 0, so nothing is due.
  lazy.pack(0, Infinity);
  expect(lazy.get(['people', 'ann'])).toBe(ann);
  lazy.pack(Infinity, Infinity);
  expect(lazy.get(['people', 'ann'])).not.toBe(ann);
  expect(lazy.get(['people', 'ann'])).toEqual(ann);
});
