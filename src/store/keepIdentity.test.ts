import { Map } from 'immutable';
import { keepEntries, keepList, keepRecords } from './keepIdentity';

const [a, b] = [
  { id: 'a', tags: ['x'] },
  { id: 'b', tags: [] },
];
const copy = structuredClone<typeof a>;

test('a snapshot that says the same is the last one', () => {
  const [list, records, entries] = [[a, b], { a, b }, Map({ a, b })];
  expect(keepList(list, [copy(a), copy(b)])).toBe(list);
  expect(keepRecords(records, { a: copy(a), b: copy(b) })).toBe(records);
  expect(
    keepEntries(entries, [
      ['a', copy(a)],
      ['b', copy(b)],
    ]),
  ).toBe(entries);
});

test('a snapshot that differs keeps the records that do not', () => {
  const changed = { id: 'b', tags: ['y'] };
  const list = keepList([a, b], [changed, copy(a)]);
  expect(list).toEqual([changed, a]);
  expect(list[1]).toBe(a);
  expect(keepRecords({ a, b }, { a: copy(a) }).a).toBe(a);
  const entries = keepEntries(Map({ a, b }), [
    ['a', copy(a)],
    ['b', changed],
  ]);
  expect([entries.get('a') === a, entries.get('b')]).toEqual([true, changed]);
});
