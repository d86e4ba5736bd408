import { isDeepStrictEqual } from 'node:util';
import type { Change, Document } from './documents';
import { denied, exists, invalid, missing, outdated } from './errors';
import type { Names } from './names';
import { type FieldPath, parseMask, readField, writeField } from './values/fieldPaths';
import { parseFields } from './values/parseValue';
import { documentSize, largestDocument } from './values/sizes';
import { parseTime, timeText } from './values/times';
import { applyTransforms, parseTransform, type Transform } from './values/transforms';
import type { Fields, FieldValue } from './values/values';
import { asList, asRecord, type Message } from './wire';

interface Target {
  path: string;
  /** What the caller takes the stored document to be. */
  expected: { exists?: boolean; updateTime?: string };
}

interface SetWrite extends Target {
  kind: 'set';
  fields: Fields;
  mask: readonly FieldPath[] | undefined;
  transforms: readonly Transform[];
}

export type Write = SetWrite | (Target & { kind: 'delete' }) | (Target & { kind: 'verify' });

export interface WriteResult {
  updateTime: string;
  transformResults?: readonly FieldValue[];
}

const mostWrites = 500;
const mostTransforms = 500;

export function parseWrites(input: unknown, names: Names): readonly Write[] {
  const writes = asList(input, 'writes');
  if (writes.length > mostWrites) throw invalid(`At most ${mostWrites} writes are allowed in one request.`);
  return writes.map((write) => parseWrite(asRecord(write, 'A write'), names));
}

/**
 * What the writes make of the stored documents, one after another. A document that they leave as it was keeps its
 * identity. `mayRead` tells whose existence and version the caller may learn.
 */
export function applyWrites(
  writes: readonly Write[],
  now: number,
  read: (path: string) => Document | null,
  mayRead: (path: string) => boolean,
): { changes: readonly Change[]; results: readonly WriteResult[] } {
  const written = new Map<string, Document | null>();
  const results = writes.map((write): WriteResult => {
    const { path } = write;
    const stored = written.get(path) ?? (written.has(path) ? null : read(path));
    const conflict = findConflict(write, stored);
    if ((conflict || write.kind === 'verify') && !mayRead(path)) throw denied();
    if (conflict) throw conflict;
    if (write.kind === 'verify') return { updateTime: timeText(now) };
    if (write.kind === 'delete') {
      written.set(path, null);
      return { updateTime: timeText(now) };
    }
    const { fields, results: transformResults } = applyTransforms(maskedFields(write, stored), write.transforms, now);
    const next = stored && isDeepStrictEqual(stored.fields, fields) ? stored : newVersion(path, fields, stored, now);
    written.set(path, next);
    return { updateTime: timeText(next.updated), ...(transformResults.length > 0 && { transformResults }) };
  });
  return { changes: [...written].map(([path, after]) => ({ path, before: read(path), after })), results };
}

function parseWrite(
  { update, updateMask, updateTransforms, delete: deleted, verify, currentDocument }: Message,
  names: Names,
): Write {
  const expected = parseExpectation(currentDocument);
  if (deleted !== undefined) return { kind: 'delete', path: names.document(deleted), expected };
  if (verify !== undefined) return { kind: 'verify', path: names.document(verify), expected };
  const { name, fields } = asRecord(update, 'update');
  const transforms = asList(updateTransforms, 'updateTransforms');
  if (transforms.length > mostTransforms) throw invalid(`A write may have ${mostTransforms} transforms.`);
  return {
    kind: 'set',
    path: names.document(name),
    expected,
    fields: parseFields(fields),
    mask: parseMask(updateMask),
    transforms: transforms.map(parseTransform),
  };
}

function parseExpectation(input: unknown): Write['expected'] {
  if (input === undefined || input === null) return {};
  const { exists: present, updateTime } = asRecord(input, 'currentDocument');
  return {
    ...(typeof present === 'boolean' && { exists: present }),
    ...(updateTime !== undefined && updateTime !== null && { updateTime: parseTime(updateTime) }),
  };
}

function findConflict({ path, expected }: Write, stored: Document | null) {
  if (expected.exists === true && !stored) return missing(`No document to update: ${path}`);
  if (expected.exists === false && stored) return exists(`Document already exists: ${path}`);
  if (expected.updateTime && expected.updateTime !== (stored && timeText(stored.updated))) {
    return outdated(`The stored version of ${path} is not the expected one.`);
  }
  return undefined;
}

/** With a mask only the named fields change; those without a new value go. */
function maskedFields({ fields, mask }: SetWrite, stored: Document | null): Fields {
  if (!mask) return fields;
  const copies = new Set<Fields>();
  return mask.reduce((result, path) => writeField(result, path, readField(fields, path), copies), stored?.fields ?? {});
}

function newVersion(path: string, fields: Fields, stored: Document | null, now: number): Document {
  const size = documentSize(path, fields);
  if (size > largestDocument) {
    throw invalid(`The document ${path} has ${size} bytes, more than the ${largestDocument} allowed.`);
  }
  return { path, fields, created: stored?.created ?? now, updated: now };
}
