import type { Change, Documents } from '../documents';
import { splitPath } from '../names';
import { formatFieldPath, parseFieldPath } from '../values/fieldPaths';
import { asList, asRecord, asText } from '../wire';
import { buildIndex, type IndexField, type SortedIndex } from './sortedIndex';

export interface CompositeIndex {
  collectionId: string;
  fields: readonly IndexField[];
}

/** Sorted once, when a query first needs it, and kept up to date for all. */
export interface Indexes {
  sorted(collection: string, fields: readonly IndexField[]): SortedIndex;
  composites(collectionId: string): readonly (readonly IndexField[])[];
  update(changes: readonly Change[]): void;
}

export function createIndexes(documents: Documents, composites: readonly CompositeIndex[]): Indexes {
  const built = new Map<string, Map<string, SortedIndex>>();

  return {
    sorted(collection, fields) {
      const indexes = built.get(collection) ?? new Map<string, SortedIndex>();
      built.set(collection, indexes);
      const name = describeFields(fields);
      const index = indexes.get(name) ?? buildIndex(fields, documents.collection(collection).values());
      indexes.set(name, index);
      return index;
    },
    composites: (id) => composites.filter(({ collectionId }) => collectionId === id).map(({ fields }) => fields),
    update(changes) {
      for (const change of changes) {
        for (const index of built.get(splitPath(change.path)[0])?.values() ?? []) index.update(change);
      }
    },
  };
}

export function describeFields(fields: readonly IndexField[]): string {
  return fields.map(({ path, kind }) => `${formatFieldPath(path)} ${kind}`).join(', ');
}

/** Reads the file that is also deployed with the rules. */
export function parseIndexFile(file: unknown): readonly CompositeIndex[] {
  return asList(asRecord(file, 'The index file').indexes, 'indexes').map((input) => {
    const { collectionGroup, fields } = asRecord(input, 'An index');
    return {
      collectionId: asText(collectionGroup, 'collectionGroup'),
      fields: asList(fields, 'fields').map((field) => parseIndexField(asRecord(field, 'An index field'))),
    };
  });
}

function parseIndexField({ fieldPath, order, arrayConfig }: Record<string, unknown>): IndexField {
  const path = parseFieldPath(asText(fieldPath, 'fieldPath'));
  if (arrayConfig === 'CONTAINS') return { path, kind: 'contains' };
  return { path, kind: order === 'DESCENDING' ? 'descending' : 'ascending' };
}
