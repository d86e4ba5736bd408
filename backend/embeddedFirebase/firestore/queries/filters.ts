import type { Document } from '../documents';
import { invalid } from '../errors';
import type { Names } from '../names';
import { documentName, type FieldPath, formatFieldPath, parseFieldPath, readField } from '../values/fieldPaths';
import { parseValue } from '../values/parseValue';
import { compareValues, elements, equalValues, type FieldValue, isNull, typeRank } from '../values/values';
import { asList, asRecord, asText, type Message } from '../wire';

export type Filter = FieldFilter | { op: 'AND' | 'OR'; filters: readonly Filter[] };

export interface FieldFilter {
  op: keyof typeof operators;
  path: FieldPath;
  value: FieldValue;
}

type Test = (stored: FieldValue, value: FieldValue) => boolean;

const sameType: Test = (a, b) => typeRank(a) === typeRank(b);
const within = (value: FieldValue, list: FieldValue) => elements(list).some((element) => equalValues(element, value));

const operators = {
  EQUAL: equalValues,
  NOT_EQUAL: (a, b) => !isNull(a) && !equalValues(a, b),
  LESS_THAN: (a, b) => sameType(a, b) && compareValues(a, b) < 0,
  LESS_THAN_OR_EQUAL: (a, b) => sameType(a, b) && compareValues(a, b) <= 0,
  GREATER_THAN: (a, b) => sameType(a, b) && compareValues(a, b) > 0,
  GREATER_THAN_OR_EQUAL: (a, b) => sameType(a, b) && compareValues(a, b) >= 0,
  IN: within,
  NOT_IN: (a, b) => !isNull(a) && !elements(b).some(isNull) && !within(a, b),
  ARRAY_CONTAINS: (a, b) => within(b, a),
  ARRAY_CONTAINS_ANY: (a, b) => elements(b).some((value) => within(value, a)),
} satisfies Record<string, Test>;

const unaryOperators: Record<string, Pick<FieldFilter, 'op' | 'value'>> = {
  IS_NULL: { op: 'EQUAL', value: { nullValue: null } },
  IS_NOT_NULL: { op: 'NOT_EQUAL', value: { nullValue: null } },
  IS_NAN: { op: 'EQUAL', value: { doubleValue: 'NaN' } },
  IS_NOT_NAN: { op: 'NOT_EQUAL', value: { doubleValue: 'NaN' } },
};

const mostAlternatives = 30;

export function parseFilter(input: unknown, names: Names): Filter {
  const filter = parseAny(asRecord(input, 'where'), names);
  if (alternatives(filter) > mostAlternatives) {
    throw invalid(`A query may have at most ${mostAlternatives} alternatives after its OR and IN are multiplied out.`);
  }
  return filter;
}

export function compileFilter(filter: Filter): (document: Document) => boolean {
  if ('filters' in filter) {
    const tests = filter.filters.map(compileFilter);
    if (filter.op === 'OR') return (document) => tests.some((test) => test(document));
    return (document) => tests.every((test) => test(document));
  }
  const { path, value } = filter;
  const test: Test = operators[filter.op];
  return (document) => {
    const stored = fieldOf(document, path);
    return stored !== undefined && test(stored, value);
  };
}

/** The filter in the protocol's words, rebuilt from what was understood of it. */
export function filterMessage(filter: Filter): Message {
  if ('filters' in filter) return { compositeFilter: { op: filter.op, filters: filter.filters.map(filterMessage) } };
  const { op, path, value } = filter;
  return { fieldFilter: { op, field: { fieldPath: formatFieldPath(path) }, value } };
}

/** The filters that every result fulfils. */
export function requiredFilters(filter: Filter | null): readonly FieldFilter[] {
  if (!filter || filter.op === 'OR') return [];
  return 'filters' in filter ? filter.filters.flatMap(requiredFilters) : [filter];
}

/** All comparisons, also those that only some results fulfil. */
export function everyFilter(filter: Filter | null): readonly FieldFilter[] {
  if (!filter) return [];
  return 'filters' in filter ? filter.filters.flatMap(everyFilter) : [filter];
}

export const isInequality = ({ op }: FieldFilter) => /LESS|GREATER|NOT/.test(op);

/** A document's name sorts by its path. */
export function fieldOf(document: Document, path: FieldPath): FieldValue | undefined {
  return path[0] === documentName ? { referenceValue: document.path } : readField(document.fields, path);
}

/** A value that a query compares with the field. */
export function parseOperand(path: FieldPath, input: unknown, names: Names): FieldValue {
  const value = parseValue(input);
  return path[0] === documentName ? withoutRoot(value, names) : value;
}

/** Stands in queries for "before every id". */
const smallestId = '__id-9223372036854775808__';

function withoutRoot(value: FieldValue, names: Names): FieldValue {
  if ('arrayValue' in value) {
    return { arrayValue: { values: value.arrayValue.values.map((element) => withoutRoot(element, names)) } };
  }
  const root = names.full('');
  if (!('referenceValue' in value) || !value.referenceValue.startsWith(root)) {
    throw invalid('The name of a document can only be compared with a reference into this database.');
  }
  return { referenceValue: value.referenceValue.slice(root.length).replaceAll(smallestId, '') };
}

function parseAny({ compositeFilter, unaryFilter, fieldFilter }: Message, names: Names): Filter {
  if (compositeFilter !== undefined) {
    const { op, filters } = asRecord(compositeFilter, 'compositeFilter');
    if (op !== 'AND' && op !== 'OR') throw invalid(`The operator "${String(op)}" is unknown.`);
    return { op, filters: asList(filters, 'filters').map((part) => parseAny(asRecord(part, 'A filter'), names)) };
  }
  const { op, field, value } = asRecord(fieldFilter ?? unaryFilter, 'A filter');
  const path = parseFieldPath(asText(asRecord(field, 'field').fieldPath, 'fieldPath'));
  const operator = asText(op, 'op');
  const unary = unaryFilter !== undefined && Object.hasOwn(unaryOperators, operator) && unaryOperators[operator];
  if (unary) return { path, ...unary };
  if (unaryFilter !== undefined || !isOperator(operator)) throw invalid(`The operator "${operator}" is unknown.`);
  const operand = parseOperand(path, value, names);
  if (/^IN$|NOT_IN|ANY/.test(operator) && elements(operand).length === 0)
    throw invalid(`${operator} needs a list of values.`);
  return { op: operator, path, value: operand };
}

const isOperator = (name: string): name is FieldFilter['op'] => Object.hasOwn(operators, name);

function alternatives(filter: Filter): number {
  if (filter.op === 'OR') return filter.filters.reduce((sum, part) => sum + alternatives(part), 0);
  if (filter.op === 'AND') return filter.filters.reduce((product, part) => product * alternatives(part), 1);
  return filter.op === 'IN' || filter.op === 'ARRAY_CONTAINS_ANY' ? elements(filter.value).length : 1;
}
