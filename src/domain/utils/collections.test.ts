import {
  arrayDiff,
  dateRangeIteration,
  deepEqual,
  equalArrayContents,
  insertIntoSortedArray,
  mergeDateRange,
  removedAndNewArrayValues,
  removeDuplicates,
  trimObjectProperties,
  updateObjVal,
} from './collections';

test.each([
  [{ a: 1, b: [{ c: 2 }] }, { b: [{ c: 2 }], a: 1 }, true],
  [[1, 2], [2, 1], false],
  [{ a: undefined }, { b: undefined }, false],
  [{ a: 1 }, { a: 1, b: 2 }, false],
  [{}, null, false],
])('deepEqual(%j, %j) is %s', (a, b, equal) => {
  expect(deepEqual(a, b)).toBe(equal);
});

test('lists are compared by what they hold', () => {
  expect(equalArrayContents(undefined, null)).toBe(true);
  expect(equalArrayContents([], undefined)).toBe(false);
  expect(equalArrayContents(['a', 'b'], ['b', 'a'])).toBe(true);
  expect(equalArrayContents(['a', 'b'], ['a', 'c'])).toBe(false);

  expect(arrayDiff([1, 2, 2, 3, 3], [2])).toEqual([1, 3]);
  expect(arrayDiff([1, 1], undefined)).toEqual([1]);
  expect(arrayDiff(undefined, [1])).toEqual([]);
  expect(arrayDiff([{ id: 1 }, { id: 2 }], [{ id: 2 }], ({ id }) => id)).toEqual([{ id: 1 }]);

  expect(removedAndNewArrayValues(['a', 'b'], ['b', 'c', 'c'])).toEqual([['a'], ['c']]);
  expect(removeDuplicates(['x', '', 'x', null, 'y'])).toEqual(['x', 'y']);
});

test('an item goes into the sorted list itself, before its equals', () => {
  const sorted = [{ n: 1 }, { n: 3 }];
  const equal = { n: 3 };
  const compare = (a: { n: number }, b: { n: number }) => a.n - b.n;
  expect(insertIntoSortedArray(sorted, equal, compare)).toBe(sorted);
  expect(sorted[1]).toBe(equal);
  expect(insertIntoSortedArray(sorted, { n: 4 }, compare).map(({ n }) => n)).toEqual([1, 3, 3, 4]);
});

test('a deep value is changed in place, never in the prototype that all records share', () => {
  const record = {};
  const add = (value: number) => value + 60;
  updateObjVal(record, ['user', 'u1', 'total'], 0, add);
  updateObjVal(record, ['user', 'u1', 'total'], 0, add);
  updateObjVal(record, ['user', '__proto__', 'total'], 0, add);
  expect(record).toHaveProperty('user.u1.total', 120);
  expect({}).not.toHaveProperty('total');
});

test('texts are trimmed in a copy', () => {
  const form = { name: ' Roof ', notes: [' a '] };
  expect(trimObjectProperties(form)).toEqual({ name: 'Roof', notes: [' a '] });
  expect(form.name).toBe(' Roof ');
});

test('every day of a range is visited', () => {
  const days = (start: string, end: string, ...formats: string[]) => {
    const visited: string[] = [];
    dateRangeIteration({ start, end }, (day) => visited.push(day), ...formats);
    return visited;
  };
  expect(days('2024-02-28', '2024-03-01')).toEqual(['2024-02-28', '2024-02-29', '2024-03-01']);
  expect(days('2024-03-01', '2024-03-01')).toEqual(['2024-03-01']);
  expect(days('2024-03-02', '2024-03-01')).toEqual([]);
  expect(days('', '')).toEqual([]);
  expect(days('09.03.2024', '11.03.2024', 'DD.MM.YYYY', 'MMM D')).toEqual(['Mar 9', 'Mar 10', 'Mar 11']);
});

test('a loaded range replaces its own days only', () => {
  const current = new Days({ '2024-03-01': 'old', '2024-03-02': 'old', '2024-03-05': 'old' });
  const fresh = new Days({ '2024-03-02': 'new', '2024-03-05': 'new' });
  const merged = mergeDateRange({ start: '2024-03-01', end: '2024-03-03' }, current, fresh);
  expect(merged.entries).toEqual({ '2024-03-02': 'new', '2024-03-05': 'old' });
});

class Days {
  constructor(readonly entries: Record<string, string>) {}

  get(day: string) {
    return this.entries[day];
  }

  set(day: string, entry: string) {
    this.entries[day] = entry;
    return this;
  }

  delete(day: string) {
    delete this.entries[day];
    return this;
  }
}
