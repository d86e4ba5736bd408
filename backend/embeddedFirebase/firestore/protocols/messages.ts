import type { Document } from '../documents';
import type { Names } from '../names';
import { type FieldPath, readField, writeField } from '../values/fieldPaths';
import { timeText } from '../values/times';
import type { Fields } from '../values/values';

/** A document as clients receive it, with all its fields or only the selected ones. */
export function documentMessage(document: Document, names: Names, select?: readonly FieldPath[]) {
  return {
    name: names.full(document.path),
    fields: select ? selectFields(document.fields, select) : document.fields,
    createTime: timeText(document.created),
    updateTime: timeText(document.updated),
  };
}

function selectFields(fields: Fields, select: readonly FieldPath[]): Fields {
  const copies = new Set<Fields>();
  return select.reduce<Fields>((result, path) => writeField(result, path, readField(fields, path), copies), {});
}
