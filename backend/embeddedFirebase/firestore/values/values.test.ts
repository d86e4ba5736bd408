import { value } from '../testing/engine';
import { formatFieldPath, parseFieldPath, readField, writeField } from './fieldPaths';
import { parseFields, parseValue } from './parseValue';
import { applyTransforms, parseTransform } from './transforms';
import { comparePaths, compareValues } from './values';

test('all values have one order', () => {
  const ascending = [
    [{ nullValue: null }],
    [value(false)],
    [value(true)],
    [{ doubleValue: 'NaN' }],
    [{ doubleValue: '-Infinity' }],
    [{ doubleValue: '-0' }, value(0)],
    [value(0.5)],
    [{ integerValue: '3' }, { doubleValue: 3 }],
    [{ integerValue: '9007199254740992' }],
    [{ integerValue: '9007199254740993' }],
    [{ timestampValue: '2024-02-29T23:59:59.5Z' }, { timestampValue: '2024-03-01T01:59:59.500000999+02:00' }],
    [{ timestampValue: '2024-03-01T00:00:00Z' }],
    [value('')],
    [value('B')],
    [value('a')],
    [value('a\uffff')],
    [value('a😀')],
    [{ bytesValue: 'AA==' }],
    [{ bytesValue: 'AQ==' }],
    [{ referenceValue: 'c/a/d' }],
    [{ referenceValue: 'c/a-b/d' }],
    [{ geoPointValue: { latitude: 1, longitude: 9 } }],
    [{ geoPointValue: { latitude: 2 } }],
    [value([])],
    [value([1, 'x'])],
    [value([2])],
    [value({})],
    [value({ a: 1, b: 2 }), value({ b: 2, a: 1 })],
    [value({ a: 1, c: 0 })],
    [value({ a: 2 })],
  ].flatMap((equals, rank) => equals.map((input) => ({ rank, parsed: parseValue(input) })));
  for (const a of ascending) {
    for (const b of ascending) {
      expect([a, b, Math.sign(compareValues(a.parsed, b.parsed))]).toEqual([a, b, Math.sign(a.rank - b.rank)]);
    }
  }
  expect(['a/b/c', 'a-b/c', 'a', 'a/b'].sort(comparePaths)).toEqual(['a', 'a/b', 'a/b/c', 'a-b/c']);
});

test.each([
  ['no type', {}],
  ['an unknown type', { colorValue: 'red' }],
  ['an integer with decimals', { integerValue: '1.5' }],
  ['an integer beyond 64 bits', { integerValue: '9223372036854775808' }],
  ['a time without zone', { timestampValue: '2024-01-01T00:00:00' }],
  ['a list in a list', value([[1]])],
  ['a reserved name', { mapValue: { fields: JSON.parse('{"__proto__": {"nullValue": null}}') } }],
  ['a position off the earth', { geoPointValue: { latitude: 91, longitude: 0 } }],
  [
    'endless nesting',
    Array.from({ length: 5000 }).reduce<unknown>((inner) => ({ mapValue: { fields: { inner } } }), {}),
  ],
])('refuses %s', (_name, input) => {
  expect(() => parseValue(input)).toThrow(expect.objectContaining({ status: 'INVALID_ARGUMENT' }));
});

test('field paths reach into maps, also by names with dots', () => {
  const stored = parseFields({ a: value({ 'b.c': 1, 'd`\\': 2 }), n: value(1) });
  const dotted = parseFieldPath('a.`b.c`');
  expect(readField(stored, dotted)).toEqual({ integerValue: '1' });
  expect(readField(stored, parseFieldPath('a.`d\\`\\\\`'))).toEqual({ integerValue: '2' });
  expect(formatFieldPath(parseFieldPath('a.`d\\`\\\\`'))).toBe('a.`d\\`\\\\`');
  expect(readField(stored, ['constructor'])).toBeUndefined();
  expect(Object.keys(writeField(stored, dotted, undefined)).sort()).toEqual(['a', 'n']);
  expect(readField(writeField(stored, ['n', 'x'], { nullValue: null }), ['n', 'x'])).toEqual({ nullValue: null });
  expect(writeField(stored, ['n', 'x'], undefined)).toBe(stored);
  for (const text of ['', 'a.', '.a', 'a..b', 'a b', '`a'])
    expect(() => parseFieldPath(text)).toThrow('not a field path');
});

test.each([
  [
    'adds integers up to the largest',
    { increment: value(5) },
    { integerValue: '9223372036854775806' },
    { integerValue: '9223372036854775807' },
  ],
  ['adds to a decimal', { increment: value(1) }, value(0.5), { doubleValue: 1.5 }],
  ['starts where no number is', { increment: value(2) }, value('text'), { integerValue: '2' }],
  ['keeps the larger', { maximum: value(2) }, value(3), { integerValue: '3' }],
  ['takes the smaller', { minimum: value(2) }, value(3), { integerValue: '2' }],
  [
    'appends what is missing, once',
    { appendMissingElements: { values: [value(1), value(4), value(4)] } },
    value([1.0, 2]),
    parseValue(value([1, 2, 4])),
  ],
  [
    'removes every equal element',
    { removeAllFromArray: { values: [value(1)] } },
    value([1, 2, 1]),
    parseValue(value([2])),
  ],
  [
    'takes the time of the server',
    { setToServerValue: 'REQUEST_TIME' },
    value(1),
    { timestampValue: '1970-01-01T00:00:01.234567Z' },
  ],
])('a transform %s', (_name, change, stored, expected) => {
  const transform = parseTransform({ fieldPath: 'x', ...change });
  expect(applyTransforms(parseFields({ x: stored }), [transform], 1_234_567).fields).toEqual({ x: expected });
});
