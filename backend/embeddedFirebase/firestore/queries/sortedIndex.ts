import type { Change, Document } from '../documents';
import { lastPart } from '../names';
import { type FieldPath, readField } from '../values/fieldPaths';
import { compareText, compareValues, elements, equalValues, type FieldValue } from '../values/values';

export interface IndexField {
  path: FieldPath;
  /** "contains" files a document under each element of its list. */
  kind: 'ascending' | 'descending' | 'contains';
}

export interface Entry {
  keys: readonly FieldValue[];
  id: string;
}

/** Sorted by the fields, then by id in the direction of the last field. Documents without one of the fields are left out. */
export interface SortedIndex {
  fields: readonly IndexField[];
  entries: readonly Entry[];
  update(change: Change): void;
}

export function buildIndex(fields: readonly IndexField[], documents: Iterable<Document>): SortedIndex {
  const signs = fields.map(({ kind }) => (kind === 'descending' ? -1 : 1));
  const idSign = signs.at(-1) ?? 1;
  const compare = (a: Entry, b: Entry): number => {
    for (let i = 0; i < signs.length; i++) {
      const x = a.keys[i];
      const y = b.keys[i];
      const order = x && y ? compareValues(x, y) : 0;
      if (order !== 0) return order * (signs[i] ?? 1);
    }
    return compareText(a.id, b.id) * idSign;
  };

  const entries = [...documents].flatMap((document) => entriesOf(document, fields)).sort(compare);
  const find = (entry: Entry) => firstIndex(entries.length, (i) => compare(entries[i] ?? entry, entry) >= 0);

  return {
    fields,
    entries,
    update({ before, after }) {
      const old = before ? entriesOf(before, fields) : [];
      const next = after ? entriesOf(after, fields) : [];
      const isIn = (list: readonly Entry[], entry: Entry) => list.some((other) => compare(entry, other) === 0);
      for (const entry of old) if (!isIn(next, entry)) entries.splice(find(entry), 1);
      for (const entry of next) if (!isIn(old, entry)) entries.splice(find(entry), 0, entry);
    },
  };
}

/** The first position that fulfils a condition which, once true, stays true; `length` if none does. */
export function firstIndex(length: number, condition: (position: number) => boolean): number {
  let [low, high] = [0, length];
  while (low < high) {
    const middle = (low + high) >>> 1;
    if (condition(middle)) high = middle;
    else low = middle + 1;
  }
  return low;
}

function entriesOf(document: Document, fields: readonly IndexField[]): readonly Entry[] {
  let keys: (readonly FieldValue[])[] = [[]];
  for (const { path, kind } of fields) {
    const value = readField(document.fields, path);
    if (!value) return [];
    const choices = kind === 'contains' ? distinct(elements(value)) : [value];
    keys = keys.flatMap((key) => choices.map((choice) => [...key, choice]));
  }
  const id = lastPart(document.path);
  return keys.map((key) => ({ keys: key, id }));
}

const distinct = (values: readonly FieldValue[]) =>
  values.filter((value, i) => values.findIndex((other) => equalValues(other, value)) === i);
