import { invalid } from '../errors';
import { asList, asRecord, asText } from '../wire';
import { isReserved } from './parseValue';
import type { Fields, FieldValue } from './values';

export type FieldPath = readonly string[];

/** The document's own name, usable wherever a query names a field. */
export const documentName = '__name__';

const part = /([A-Za-z_][A-Za-z_0-9]*)(?:\.|$)|`((?:[^`\\]|\\.)+)`(?:\.|$)/sy;

const LONGEST = 1500;
const DEEPEST = 20;

/** Reads "a.b" and "a.`b.c`", where quoted parts may hold any character. */
export function parseFieldPath(text: string): FieldPath {
  if (text.length > LONGEST) throw invalid(`A field path may have ${LONGEST} characters.`);
  const parts: string[] = [];
  part.lastIndex = 0;
  while (part.lastIndex < text.length) {
    const match = part.exec(text);
    if (!match) throw invalid(`"${text}" is not a field path.`);
    parts.push(match[1] ?? (match[2] ?? '').replace(/\\(.)/gs, '$1'));
  }
  if (parts.length === 0 || text.endsWith('.')) throw invalid(`"${text}" is not a field path.`);
  if (parts.length > DEEPEST) throw invalid(`A field path may have ${DEEPEST} parts.`);
  return parts;
}

/** The fields that a request is limited to; undefined means all. */
export function parseMask(mask: unknown): readonly FieldPath[] | undefined {
  if (mask === undefined || mask === null) return undefined;
  const paths = asList(asRecord(mask, 'A mask').fieldPaths, 'fieldPaths');
  return paths.map((path) => parseFieldPath(asText(path, 'fieldPaths')));
}

export function formatFieldPath(path: FieldPath): string {
  return path
    .map((name) => (/^[A-Za-z_][A-Za-z_0-9]*$/.test(name) ? name : `\`${name.replace(/[\\`]/g, '\\$&')}\``))
    .join('.');
}

export const samePath = (a: FieldPath, b: FieldPath) => a.length === b.length && a.every((name, i) => name === b[i]);

export function readField(fields: Fields, path: FieldPath): FieldValue | undefined {
  let value: FieldValue | undefined;
  let level: Fields = fields;
  for (const name of path) {
    if (!Object.hasOwn(level, name)) return undefined;
    value = level[name];
    level = value && 'mapValue' in value ? value.mapValue.fields : {};
  }
  return value;
}

/**
 * A copy with the value in place; maps on the way are made, `undefined` removes. `copies` collects the maps that were
 * made: a series of writes that shares it changes them in place, and so copies each map once.
 */
export function writeField(
  fields: Fields,
  path: FieldPath,
  value: FieldValue | undefined,
  copies = new Set<Fields>(),
): Fields {
  const [name, ...rest] = path;
  if (name === undefined) return fields;
  const stored = Object.hasOwn(fields, name) ? fields[name] : undefined;
  const inner = stored && 'mapValue' in stored ? stored.mapValue.fields : undefined;
  if (rest.length > 0 && !inner && !value) return fields;
  if (value && isReserved(name)) throw invalid(`"${name}" cannot name a field.`);
  const next = rest.length > 0 ? { mapValue: { fields: writeField(inner ?? {}, rest, value, copies) } } : value;
  const copy = copies.has(fields) ? fields : { ...fields };
  copies.add(copy);
  if (next) copy[name] = next;
  else delete copy[name];
  return copy;
}
