/** Field values in the form that is stored and sent: one key names the type. */
export type FieldValue =
  | { nullValue: null }
  | { booleanValue: boolean }
  | { integerValue: string }
  | { doubleValue: number | 'NaN' | 'Infinity' | '-Infinity' | '-0' }
  | { timestampValue: string }
  | { stringValue: string }
  | { bytesValue: string }
  | { referenceValue: string }
  | { geoPointValue: { latitude: number; longitude: number } }
  | { arrayValue: { values: FieldValue[] } }
  | { mapValue: { fields: Fields } };

export type Fields = { [name: string]: FieldValue };
export type NumberValue = Extract<FieldValue, { integerValue: string } | { doubleValue: unknown }>;

export const isNull = (value: FieldValue) => 'nullValue' in value;
export const isNumber = (value: FieldValue): value is NumberValue => 'integerValue' in value || 'doubleValue' in value;
export const numberOf = (value: NumberValue) =>
  Number('integerValue' in value ? value.integerValue : value.doubleValue);
export const elements = (value: FieldValue): readonly FieldValue[] =>
  'arrayValue' in value ? value.arrayValue.values : [];

/** The order of the types among each other; both kinds of numbers are one type. */
export function typeRank(value: FieldValue): number {
  if ('nullValue' in value) return 0;
  if ('booleanValue' in value) return 1;
  if ('integerValue' in value || 'doubleValue' in value) return 2;
  if ('timestampValue' in value) return 3;
  if ('stringValue' in value) return 4;
  if ('bytesValue' in value) return 5;
  if ('referenceValue' in value) return 6;
  if ('geoPointValue' in value) return 7;
  return 'arrayValue' in value ? 8 : 9;
}

/** The order of all values. Equal numbers of both kinds, 3 and 3.0, compare as equal. */
export function compareValues(a: FieldValue, b: FieldValue): number {
  if ('stringValue' in a && 'stringValue' in b) return compareText(a.stringValue, b.stringValue);
  if (isNumber(a) && isNumber(b)) return compareNumbers(a, b);
  if ('timestampValue' in a && 'timestampValue' in b) return compareText(a.timestampValue, b.timestampValue);
  if ('booleanValue' in a && 'booleanValue' in b) return Number(a.booleanValue) - Number(b.booleanValue);
  if ('referenceValue' in a && 'referenceValue' in b) return comparePaths(a.referenceValue, b.referenceValue);
  if ('bytesValue' in a && 'bytesValue' in b) {
    return Buffer.compare(Buffer.from(a.bytesValue, 'base64'), Buffer.from(b.bytesValue, 'base64'));
  }
  if ('geoPointValue' in a && 'geoPointValue' in b) {
    const [p, q] = [a.geoPointValue, b.geoPointValue];
    return p.latitude - q.latitude || p.longitude - q.longitude;
  }
  if ('arrayValue' in a && 'arrayValue' in b) return compareLists(a.arrayValue.values, b.arrayValue.values);
  if ('mapValue' in a && 'mapValue' in b) return compareMaps(a.mapValue.fields, b.mapValue.fields);
  return typeRank(a) - typeRank(b);
}

export const equalValues = (a: FieldValue, b: FieldValue) => compareValues(a, b) === 0;

/** Equal values have equal texts, so that long lists are compared in one pass. */
export function identityOf(value: FieldValue): string {
  if ('integerValue' in value) return value.integerValue;
  if ('doubleValue' in value)
    return String(Number.isInteger(numberOf(value)) ? BigInt(numberOf(value)) : numberOf(value));
  if ('arrayValue' in value) return `[${value.arrayValue.values.map(identityOf).join()}]`;
  if (!('mapValue' in value)) return JSON.stringify(value);
  return `(${sortedEntries(value.mapValue.fields)
    .map(([name, field]) => JSON.stringify(name) + identityOf(field))
    .join()})`;
}

/** By code point, as UTF-8 sorts; JavaScript compares halves of surrogate pairs, which differs above U+E000. */
export function compareText(a: string, b: string): number {
  const length = Math.min(a.length, b.length);
  for (let i = 0; i < length; i++) {
    const x = a.charCodeAt(i);
    const y = b.charCodeAt(i);
    if (x !== y) return isSurrogate(x) === isSurrogate(y) ? x - y : isSurrogate(x) ? 1 : -1;
  }
  return a.length - b.length;
}

/** Part by part: the slash sorts before every other character. */
export function comparePaths(a: string, b: string): number {
  const length = Math.min(a.length, b.length);
  for (let i = 0; i < length; i++) {
    if (a[i] === b[i]) continue;
    if (a[i] === '/' || b[i] === '/') return a[i] === '/' ? -1 : 1;
    return compareText(a.slice(i), b.slice(i));
  }
  return a.length - b.length;
}

const isSurrogate = (unit: number) => unit >= 0xd800 && unit < 0xe000;

function compareNumbers(a: NumberValue, b: NumberValue): number {
  const [x, y] = [numberOf(a), numberOf(b)];
  if (Number.isNaN(x) || Number.isNaN(y)) return Number(Number.isNaN(y)) - Number(Number.isNaN(x));
  if (x !== y) return x < y ? -1 : 1;
  if (Number.isSafeInteger(x) || !('integerValue' in a && 'integerValue' in b)) return 0;
  const difference = BigInt(a.integerValue) - BigInt(b.integerValue);
  return difference < 0n ? -1 : difference > 0n ? 1 : 0;
}

function compareLists(a: readonly FieldValue[], b: readonly FieldValue[]): number {
  for (const [i, value] of a.entries()) {
    const other = b[i];
    if (!other) return 1;
    const order = compareValues(value, other);
    if (order !== 0) return order;
  }
  return a.length - b.length;
}

function compareMaps(a: Fields, b: Fields): number {
  const [left, right] = [sortedEntries(a), sortedEntries(b)];
  for (const [i, [name, value]] of left.entries()) {
    const other = right[i];
    if (!other) return 1;
    const order = compareText(name, other[0]) || compareValues(value, other[1]);
    if (order !== 0) return order;
  }
  return left.length - right.length;
}

const sortedEntries = (fields: Fields) => Object.entries(fields).sort(([a], [b]) => compareText(a, b));
