import type { Document } from '../documents';
import { openEngine, set, value } from '../testing/engine';
import { parseIndexFile } from './indexes';
import type { Query } from './query';

const field = (fieldPath: string) => ({ field: { fieldPath } });
const order = (fieldPath: string, direction = 'ASCENDING') => ({ ...field(fieldPath), direction });
const filter = (fieldPath: string, op: string, plain: unknown) => ({
  fieldFilter: { ...field(fieldPath), op, value: value(plain) },
});
const all = (...filters: object[]) => ({ compositeFilter: { op: 'AND', filters } });

const indexes = parseIndexFile({
  indexes: [
    {
      collectionGroup: 'c',
      fields: [
        { fieldPath: 'group', order: 'ASCENDING' },
        { fieldPath: 'n', order: 'DESCENDING' },
      ],
    },
    {
      collectionGroup: 'c',
      fields: [
        { fieldPath: 'tags', arrayConfig: 'CONTAINS' },
        { fieldPath: 'text', order: 'ASCENDING' },
      ],
    },
  ],
});

const queries: object[] = [
  { orderBy: [order('n')], limit: 20 },
  { orderBy: [order('n', 'DESCENDING')], limit: 20, offset: 5 },
  { orderBy: [order('n'), order('text', 'DESCENDING')], limit: 9 },
  { where: filter('group', 'EQUAL', 3) },
  { where: all(filter('group', 'EQUAL', 3), filter('map.flag', 'EQUAL', true)), limit: 7 },
  { where: filter('group', 'EQUAL', 3), orderBy: [order('n', 'DESCENDING')], limit: 10 },
  {
    where: filter('group', 'EQUAL', 3),
    orderBy: [order('n')],
    startAt: { values: [value(20)], before: false },
    limit: 10,
  },
  {
    where: all(filter('group', 'EQUAL', 3), filter('n', 'LESS_THAN', 30)),
    orderBy: [order('n', 'DESCENDING')],
    limit: 10,
  },
  { where: all(filter('n', 'GREATER_THAN', 10), filter('n', 'LESS_THAN_OR_EQUAL', 12)) },
  { where: filter('tags', 'ARRAY_CONTAINS', 't4'), orderBy: [order('text')], limit: 5 },
  { where: filter('tags', 'ARRAY_CONTAINS_ANY', ['t4', 't5']) },
  { where: filter('n', 'IN', [7, 8, 7]), orderBy: [order('text', 'DESCENDING')] },
  { where: filter('n', 'NOT_EQUAL', 0), limit: 30 },
  {
    where: { compositeFilter: { op: 'OR', filters: [filter('n', 'EQUAL', 5), filter('group', 'EQUAL', 1)] } },
    limit: 40,
  },
  { where: filter('n', 'GREATER_THAN_OR_EQUAL', 'text') },
];

/** What a query means, without any index. */
function readEverything(query: Query, documents: Iterable<Document>): readonly Document[] {
  const found = [...documents].filter(query.matches).sort(query.compare);
  return found.slice(query.offset, query.offset + (query.limit ?? Infinity));
}

test('an index gives what reading everything gives, also after changes', () => {
  const { engine, remove } = openEngine({ indexes });
  let seed = 1;
  const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below;
  const write = (id: number) => {
    if (random(8) === 0) return { delete: engine.names.full(`c/${id}`) };
    const plain = {
      group: random(9),
      text: `x${random(50)}`,
      map: { flag: random(2) === 0 },
      tags: [`t${random(9)}`, `t${random(9)}`],
    };
    return set(
      engine,
      `c/${id}`,
      random(9) === 0 ? { ...plain, n: 'text' } : random(9) === 0 ? plain : { ...plain, n: random(60) },
    );
  };
  const writeAll = (ids: readonly number[]) => {
    for (let i = 0; i < ids.length; i += 500) engine.commit(ids.slice(i, i + 500).map(write), 'admin');
  };
  const compare = () => {
    for (const structured of queries) {
      const query = engine.query(engine.names.database, { from: [{ collectionId: 'c' }], ...structured });
      const expected = readEverything(query, engine.documents.collection('c').values());
      expect(expected.length).toBeGreaterThan(0);
      expect([structured, engine.search(query).map(({ path }) => path)]).toEqual([
        structured,
        expected.map(({ path }) => path),
      ]);
    }
  };
  writeAll(Array.from({ length: 3000 }, (_, id) => id));
  compare();
  writeAll(Array.from({ length: 1500 }, () => random(3000)));
  compare();
  remove();
});

test('queries reach collections of one name at any depth, and everything below a document', () => {
  const { engine, remove } = openEngine();
  const paths = ['a/1/c/x', 'a/2/c/y', 'b/1/c/A', 'c/top', 'cc/z'];
  engine.commit(
    paths.map((path) => set(engine, path, {})),
    'admin',
  );
  const find = (parent: string, structured: object) => {
    const name = parent === '' ? engine.names.database : engine.names.full(parent);
    return engine.search(engine.query(name, structured)).map(({ path }) => path);
  };
  expect(find('', { from: [{ collectionId: 'c', allDescendants: true }] })).toEqual(paths.slice(0, 4));
  expect(find('a/1', { from: [{ allDescendants: true }] })).toEqual(['a/1/c/x']);
  const name = (path: string) => ({ referenceValue: engine.names.full(path) });
  const smallest = '__id-9223372036854775808__';
  const below = (op: string, path: string) => ({ fieldFilter: { ...field('__name__'), op, value: name(path) } });
  const inside = all(below('GREATER_THAN_OR_EQUAL', `c/${smallest}`), below('LESS_THAN', `c\0/${smallest}`));
  expect(find('', { from: [{ allDescendants: true }], where: inside })).toEqual(['c/top']);
  remove();
});

test('tells which composite indexes Firebase would ask for', () => {
  const { engine, remove } = openEngine({ indexes });
  for (const collectionId of ['c', 'other']) {
    for (const structured of queries) engine.query(engine.names.database, { from: [{ collectionId }], ...structured });
  }
  expect([...engine.missingIndexes]).toEqual([
    'c: n ascending, text descending',
    'c: group ascending, n ascending',
    'other: n ascending, text descending',
    'other: group ascending, n descending',
    'other: group ascending, n ascending',
    'other: tags contains, text ascending',
  ]);
  remove();
});

test('the rules judge what is run, whatever else a request says', () => {
  const judged: unknown[] = [];
  const { engine, remove } = openEngine({ rules: { list: (_parent, { where }) => judged.push(where) > 0 } });
  engine.commit([set(engine, 'c/a', { owner: 'ann' }), set(engine, 'c/b', { owner: 'bob' })], 'admin');
  const mine = { stringValue: 'bob', integerValue: '1' };
  const where = {
    ...all({ fieldFilter: { ...field('owner'), op: 'EQUAL', value: mine } }),
    ...filter('owner', 'EQUAL', 'ann'),
  };
  const query = engine.query(engine.names.database, { from: [{ collectionId: 'c' }], where });
  engine.mayList(query, null);
  expect(judged).toEqual([all(filter('owner', 'EQUAL', 'bob'))]);
  expect(engine.search(query).map(({ path }) => path)).toEqual(['c/b']);
  remove();
});

test.each([
  ['no collection', {}],
  ['an unknown operator', { where: filter('n', 'LIKE', 'x') }],
  ['an operator of JavaScript', { where: filter('n', 'toString', 'x') }],
  ['a negative limit', { limit: -1 }],
  [
    'too many alternatives',
    { where: all(filter('n', 'IN', [1, 2, 3, 4, 5, 6]), filter('m', 'IN', [1, 2, 3, 4, 5, 6])) },
  ],
  ['a cursor beyond the orders', { startAt: { values: [value(1), value(2)] } }],
  ['a name compared with a text', { where: filter('__name__', 'EQUAL', 'x') }],
])('refuses %s', (_name, structured) => {
  const { engine, remove } = openEngine();
  const from = Object.keys(structured).length > 0 ? [{ collectionId: 'c' }] : [];
  expect(() => engine.query(engine.names.database, { from, ...structured })).toThrow(
    expect.objectContaining({ status: 'INVALID_ARGUMENT' }),
  );
  remove();
});
