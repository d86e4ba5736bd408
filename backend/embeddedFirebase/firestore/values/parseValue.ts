import { invalid } from '../errors';
import { asList, asRecord, asText } from '../wire';
import { parseTime } from './times';
import type { Fields, FieldValue } from './values';

const deepest = 20;
const int64 = /^-?\d{1,19}$/;

/** Checks a value that came from outside and brings it into the one form that is stored. */
export function parseValue(input: unknown, depth = 0): FieldValue {
  const value = asRecord(input, 'A value');
  const [kind] = Object.keys(value);
  const content = value[kind ?? ''];
  switch (kind) {
    case 'stringValue':
      return { stringValue: asText(content, kind) };
    case 'integerValue':
      return { integerValue: parseInteger(content) };
    case 'doubleValue':
      return { doubleValue: parseDouble(content) };
    case 'booleanValue':
      return { booleanValue: content === true };
    case 'nullValue':
      return { nullValue: null };
    case 'timestampValue':
      return { timestampValue: parseTime(content) };
    case 'bytesValue':
      return { bytesValue: Buffer.from(asText(content, kind), 'base64').toString('base64') };
    case 'referenceValue':
      return { referenceValue: asText(content, kind) };
    case 'geoPointValue':
      return { geoPointValue: parsePoint(content) };
    case 'mapValue':
      return { mapValue: { fields: parseFields(asRecord(content, kind).fields, depth + 1) } };
    case 'arrayValue':
      return { arrayValue: { values: parseElements(asRecord(content, kind).values, depth + 1) } };
    default:
      throw invalid(`A value has the unknown type "${kind ?? ''}".`);
  }
}

export function parseFields(input: unknown, depth = 0): Fields {
  if (depth > deepest) throw invalid(`Values may be nested ${deepest} levels deep.`);
  const fields: Fields = {};
  for (const [name, value] of Object.entries(asRecord(input ?? {}, 'fields'))) {
    if (name === '' || isReserved(name)) throw invalid(`"${name}" cannot name a field.`);
    fields[name] = parseValue(value, depth);
  }
  return fields;
}

/** Names like "__this__" belong to the service, and "__proto__" to JavaScript. */
export const isReserved = (name: string) => /^__.*__$/s.test(name);

function parseElements(input: unknown, depth: number): FieldValue[] {
  if (depth > deepest) throw invalid(`Values may be nested ${deepest} levels deep.`);
  return asList(input, 'values').map((element) => {
    const value = parseValue(element, depth);
    if ('arrayValue' in value) throw invalid('A list cannot hold a list directly.');
    return value;
  });
}

function parseInteger(content: unknown): string {
  const text = String(content);
  if (!int64.test(text) || BigInt.asIntN(64, BigInt(text)) !== BigInt(text)) throw invalid(`"${text}" is no integer.`);
  return BigInt(text).toString();
}

function parseDouble(content: unknown): Extract<FieldValue, { doubleValue: unknown }>['doubleValue'] {
  if (content === 'NaN' || content === 'Infinity' || content === '-Infinity' || content === '-0') return content;
  const number = typeof content === 'number' || typeof content === 'string' ? Number(content) : Number.NaN;
  if (!Number.isFinite(number)) throw invalid(`"${String(content)}" is no number.`);
  return Object.is(number, -0) ? '-0' : number;
}

function parsePoint(content: unknown): { latitude: number; longitude: number } {
  const { latitude = 0, longitude = 0 } = asRecord(content, 'geoPointValue');
  const inside = (degrees: unknown, limit: number) => typeof degrees === 'number' && Math.abs(degrees) <= limit;
  if (typeof latitude === 'number' && typeof longitude === 'number' && inside(latitude, 90) && inside(longitude, 180)) {
    return { latitude, longitude };
  }
  throw invalid('A position must lie between -90 and 90, -180 and 180 degrees.');
}
