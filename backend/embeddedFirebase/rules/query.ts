import { parseFieldPath } from '../firestore/values/fieldPaths';
import { isRecord } from '../http';
import { Fields, fromValue, ListWith } from './fields';

type Fact = readonly [path: readonly string[], value: unknown];

/**
 * What a query's own filters say about every document that it can return. Rules are no filters: whatever is not
 * proven here has no answer, so the query is refused rather than cut down to what the caller may see.
 */
export function provenBy(where: unknown): Fields {
  return known(facts(where));
}

function facts(filter: unknown): Fact[] {
  if (!isRecord(filter)) return [];
  const { compositeFilter: all, fieldFilter: one, unaryFilter: plain } = filter;
  if (isRecord(all)) return all.op === 'AND' && Array.isArray(all.filters) ? all.filters.flatMap(facts) : [];
  if (isRecord(plain)) return plain.op === 'IS_NULL' ? [[pathOf(plain.field), null]] : [];
  if (!isRecord(one)) return [];
  if (one.op === 'EQUAL') return [[pathOf(one.field), fromValue(one.value)]];
  return one.op === 'ARRAY_CONTAINS' ? [[pathOf(one.field), new ListWith(fromValue(one.value))]] : [];
}

const pathOf = (field: unknown) => parseFieldPath(isRecord(field) ? String(field.fieldPath) : '');

function known(all: readonly Fact[]): Fields {
  const entry = (name: string): unknown => {
    const here = all.filter(([path]) => path[0] === name);
    const whole = here.find(([path]) => path.length === 1);
    return whole ? whole[1] : known(here.map(([path, value]) => [path.slice(1), value]));
  };
  const names = all.flatMap(([path]) => path.slice(0, 1));
  return new Fields(Object.fromEntries(names.map((name) => [name, entry(name)])), undefined, false);
}
