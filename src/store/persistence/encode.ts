import { isOrderedMap, List, Map, OrderedMap } from 'immutable';

/**
 * JSON has no immutable collections, so they are written as tagged lists. They stand in the fields of a slice and inside
 * one another, never inside a record: records pass as they are.
 */
type Tagged =
  | { '#': 'map' | 'orderedMap'; of: [key: string, value: unknown][] }
  | { '#': 'list'; of: unknown[] }
  /** A record with a field of the tag's name. */
  | { '#': 'record'; of: object };

export function encodeSlice(slice: object): string {
  return JSON.stringify(mapFields(slice, encode));
}

export function decodeSlice(text: string): object {
  return mapFields(JSON.parse(text), decode);
}

function encode(value: unknown): unknown {
  if (Map.isMap(value)) {
    const entries = [...value].map(([key, entry]) => [key, encode(entry)]);
    return { '#': isOrderedMap(value) ? 'orderedMap' : 'map', of: entries };
  }
  if (List.isList(value)) return { '#': 'list', of: [...value].map(encode) };
  return isTagged(value) ? { '#': 'record', of: value } : value;
}

function decode(value: unknown): unknown {
  if (!isTagged(value)) return value;
  switch (value['#']) {
    case 'map':
      return Map(value.of.map(([key, entry]) => [key, decode(entry)]));
    case 'orderedMap':
      return OrderedMap(value.of.map(([key, entry]) => [key, decode(entry)]));
    case 'list':
      return List(value.of.map(decode));
    default:
      return value.of;
  }
}

function isTagged(value: unknown): value is Tagged {
  return typeof value === 'object' && value !== null && '#' in value;
}

function mapFields(record: object, change: (value: unknown) => unknown): object {
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value)]));
}
