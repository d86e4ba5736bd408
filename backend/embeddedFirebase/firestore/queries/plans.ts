import { documentName, samePath } from '../values/fieldPaths';
import type { FieldValue } from '../values/values';
import { type FieldFilter, requiredFilters } from './filters';
import { describeFields } from './indexes';
import type { Query } from './query';
import type { IndexField } from './sortedIndex';

type IndexFields = readonly IndexField[];

/** An index that holds the results side by side and in order, once its first fields are pinned to one value each. */
export interface Plan {
  fields: IndexFields;
  pinned: readonly FieldValue[];
  backwards: boolean;
}

/** The plan that pins most of these filters, among the composite indexes and those of a single field. */
export function bestPlan(
  query: Query,
  pins: readonly FieldFilter[],
  composites: readonly IndexFields[],
): Plan | undefined {
  const singles = pins.map(({ op, path }) => [{ path, kind: kindFor(op) }]);
  const [first, second] = query.orders;
  const ordered: IndexFields[] = first && second ? [[{ path: first.path, kind: 'ascending' }]] : [];
  const plans = [...composites, ...singles, ...ordered].flatMap((fields) => fit(fields, query, pins));
  return plans.sort((a, b) => b.pinned.length - a.pinned.length)[0];
}

/** Firebase answers some queries only with a composite index. This describes the one that a query lacks. */
export function missingIndex(query: Query, composites: readonly IndexFields[]): string | undefined {
  const pins = requiredFilters(query.filter).filter(({ op, path }) => isPin(op) && path[0] !== documentName);
  const orders = query.orders.filter(({ path }) => path[0] !== documentName);
  const mergeable = orders.length === 0 && !pins.some(({ op }) => isContains(op));
  if (mergeable || pins.length + orders.length === 1) return undefined;
  // It reads none of them backwards.
  const fits = ({ pinned, backwards }: Plan) => pinned.length === pins.length && !backwards;
  if (composites.some((fields) => fit(fields, query, pins).some(fits))) return undefined;
  const fields: IndexFields = [
    ...pins.map(({ op, path }) => ({ path, kind: kindFor(op) })),
    ...orders.map(({ path, descending }) => ({
      path,
      kind: descending ? ('descending' as const) : ('ascending' as const),
    })),
  ];
  return `${query.collectionId}: ${describeFields(fields)}`;
}

export const kindFor = (op: FieldFilter['op']): IndexField['kind'] => (isContains(op) ? 'contains' : 'ascending');

const isContains = (op: FieldFilter['op']) => op === 'ARRAY_CONTAINS' || op === 'ARRAY_CONTAINS_ANY';
const isPin = (op: FieldFilter['op']) => isContains(op) || op === 'EQUAL' || op === 'IN';

function fit(fields: IndexFields, query: Query, pins: readonly FieldFilter[]): Plan[] {
  const lead = fields.length - (query.orders.length - 1);
  if (lead < 0 || fields.some(({ path }) => path[0] === documentName)) return [];
  const pinned = fields.slice(0, lead).flatMap(({ path, kind }) => {
    const pin = pins.find(({ op, path: other }) => samePath(path, other) && (kind === 'contains') === isContains(op));
    return pin ? [pin.value] : [];
  });
  if (pinned.length < lead) return [];

  const tail = fields.slice(lead);
  const inOrder = tail.every(({ path, kind }, i) => kind !== 'contains' && samePath(path, query.orders[i]?.path ?? []));
  const idDescending = fields.at(-1)?.kind === 'descending';
  const directions = [...tail.map(({ kind }) => kind === 'descending'), idDescending];
  const turned = new Set(query.orders.map(({ descending }, i) => descending !== directions[i]));
  if (!inOrder || turned.size > 1) return [];
  return [{ fields, pinned, backwards: turned.has(true) }];
}
