import type { Fields, FieldValue } from './values';

export const largestDocument = 1024 * 1024;

/** The size of a document as the service counts it, which is not the size of its JSON. */
export function documentSize(path: string, fields: Fields): number {
  return nameSize(path) + fieldsSize(fields) + 32;
}

const textSize = (text: string) => Buffer.byteLength(text) + 1;
const nameSize = (path: string) => path.split('/').reduce((sum, part) => sum + textSize(part), 16);
const sum = (sizes: readonly number[]) => sizes.reduce((total, size) => total + size, 0);
const fieldsSize = (fields: Fields): number =>
  sum(Object.entries(fields).map(([name, value]) => textSize(name) + valueSize(value)));

function valueSize(value: FieldValue): number {
  if ('stringValue' in value) return textSize(value.stringValue);
  if ('nullValue' in value || 'booleanValue' in value) return 1;
  if ('geoPointValue' in value) return 16;
  if ('bytesValue' in value) return Buffer.byteLength(value.bytesValue, 'base64');
  if ('referenceValue' in value) return nameSize(value.referenceValue);
  if ('arrayValue' in value) return sum(value.arrayValue.values.map(valueSize));
  if ('mapValue' in value) return fieldsSize(value.mapValue.fields);
  return 8;
}

/** How many values there are, those in lists and maps included. */
export function countValues(values: readonly FieldValue[]): number {
  let count = values.length;
  for (const value of values) {
    if ('arrayValue' in value) count += countValues(value.arrayValue.values);
    else if ('mapValue' in value) count += countValues(Object.values(value.mapValue.fields));
  }
  return count;
}
