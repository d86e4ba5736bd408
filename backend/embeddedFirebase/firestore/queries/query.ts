import type { Document } from '../documents';
import { invalid } from '../errors';
import { lastPart, type Names } from '../names';
import { documentName, type FieldPath, formatFieldPath, parseFieldPath, samePath } from '../values/fieldPaths';
import { countValues } from '../values/sizes';
import { compareText, compareValues, type FieldValue } from '../values/values';
import { asCount, asList, asRecord, asText, type Message } from '../wire';
import {
  compileFilter,
  everyFilter,
  type FieldFilter,
  fieldOf,
  type Filter,
  filterMessage,
  isInequality,
  parseFilter,
  parseOperand,
  requiredFilters,
} from './filters';

interface Order {
  path: FieldPath;
  descending: boolean;
}

export interface Query {
  /** The document below which the collection lies; "" is the database itself. */
  parent: string;
  /** Without an id the query takes in all collections. */
  collectionId: string | undefined;
  /** Also in every collection of this id further down. */
  descendants: boolean;
  filter: Filter | null;
  /** Complete: the last one is always the name. */
  orders: readonly Order[];
  offset: number;
  limit: number | undefined;
  /** The fields to answer with; all when undefined. */
  select: readonly FieldPath[] | undefined;
  /** The results lie between these, in the query's order. */
  starts: readonly Cursor[];
  ends: readonly Cursor[];
  matches(document: Document): boolean;
  compare(a: Document, b: Document): number;
  /** Below zero before the first result, above zero after the last. */
  place(document: Document): number;
}

interface Cursor {
  values: readonly FieldValue[];
  /** Whether the cursor stands before the documents that equal it. */
  before: boolean;
}

const MOST_PARTS = 100;

export function parseQuery(parentName: unknown, input: unknown, names: Names): Query {
  const message = asRecord(input, 'structuredQuery');
  const [from, ...more] = asList(message.from, 'from').map((selector) => asRecord(selector, 'from'));
  if (!from || more.length > 0) throw invalid('A query reads exactly one collection.');
  const collectionId = from.collectionId ? asText(from.collectionId, 'collectionId') : undefined;
  const filter = message.where === undefined ? null : parseFilter(message.where, names);
  const given = parseOrders(message.orderBy);
  const select = message.select === undefined ? undefined : parseSelection(message.select);
  if (countParts(filter) + given.length + (select?.length ?? 0) > MOST_PARTS) {
    throw invalid(`A query may have ${MOST_PARTS} filters, orders and fields.`);
  }
  const orders = completeOrders(given, filter);
  const starts = [...rangeCursors(filter, orders, 'start'), ...parseCursor(message.startAt, orders, names)];
  const ends = [...rangeCursors(filter, orders, 'end'), ...parseCursor(message.endAt, orders, names)];
  const passes = filter ? compileFilter(filter) : () => true;

  const place = (document: Document): number => {
    for (const cursor of starts) {
      const order = compareWithCursor(document, cursor, orders);
      if (order < 0 || (order === 0 && !cursor.before)) return -1;
    }
    for (const cursor of ends) {
      const order = compareWithCursor(document, cursor, orders);
      if (order > 0 || (order === 0 && cursor.before)) return 1;
    }
    return 0;
  };

  return {
    parent: names.parent(parentName),
    collectionId,
    descendants: from.allDescendants === true,
    filter,
    orders,
    offset: asCount(message.offset, 'offset') ?? 0,
    limit: asCount(message.limit, 'limit'),
    select,
    matches: (document) =>
      passes(document) && orders.every(({ path }) => fieldOf(document, path)) && place(document) === 0,
    compare: (a, b) => compareDocuments(a, b, orders),
    starts,
    ends,
    place,
  };
}

/** The query as the access rules judge it: only what is run counts, whatever else the request said. */
export function queryMessage({ collectionId, descendants, filter, limit, offset }: Query): Message {
  return {
    from: [{ collectionId, allDescendants: descendants }],
    ...(filter && { where: filterMessage(filter) }),
    limit,
    offset,
  };
}

/** The path of the collection named by the query. */
export function collectionOf({ parent, collectionId = '' }: Query): string {
  return parent === '' ? collectionId : `${parent}/${collectionId}`;
}

/** Whether the query reads the collection at this path. */
export function covers(query: Query, collection: string): boolean {
  if (!query.descendants) return collection === collectionOf(query);
  const below = query.parent === '' || collection.startsWith(`${query.parent}/`);
  return below && (!query.collectionId || lastPart(collection) === query.collectionId);
}

export const isLimited = (query: Query) => query.limit !== undefined || query.offset > 0;

/** Each of them is tried on every document. */
function countParts(filter: Filter | null): number {
  if (!filter) return 0;
  if ('filters' in filter) return filter.filters.reduce((sum, part) => sum + countParts(part), 1);
  return countValues([filter.value]);
}

function parseOrders(input: unknown): Order[] {
  return asList(input, 'orderBy').map((part) => {
    const { field, direction } = asRecord(part, 'orderBy');
    const path = parseFieldPath(asText(asRecord(field, 'field').fieldPath, 'fieldPath'));
    return { path, descending: direction === 'DESCENDING' };
  });
}

/** Clients may leave out what follows from the filters: the fields with a range, by name, and at last the document's name. */
function completeOrders(given: readonly Order[], filter: Filter | null): readonly Order[] {
  const descending = given.at(-1)?.descending ?? false;
  const known = new Set(given.map(({ path }) => formatFieldPath(path)));
  const ranges = new Set(
    everyFilter(filter)
      .filter(isInequality)
      .map(({ path }) => formatFieldPath(path)),
  );
  const implied = [...ranges].filter((path) => !known.has(path) && path !== documentName).sort(compareText);
  const orders = [...given, ...implied.map((path) => ({ path: parseFieldPath(path), descending }))];
  return known.has(documentName) ? orders : [...orders, { path: [documentName], descending }];
}

/** Whether a range leaves out what is below its value, and whether it keeps the value itself. */
const ranges: Partial<Record<FieldFilter['op'], { above: boolean; including: boolean }>> = {
  GREATER_THAN: { above: true, including: false },
  GREATER_THAN_OR_EQUAL: { above: true, including: true },
  LESS_THAN: { above: false, including: false },
  LESS_THAN_OR_EQUAL: { above: false, including: true },
};

/** A range on the first order works like a cursor at one end of the results. */
function rangeCursors(filter: Filter | null, [first]: readonly Order[], end: 'start' | 'end'): Cursor[] {
  return requiredFilters(filter).flatMap(({ op, path, value }) => {
    const range = ranges[op];
    if (!range || !first || !samePath(path, first.path)) return [];
    const atStart = range.above !== first.descending;
    if (atStart !== (end === 'start')) return [];
    return [{ values: [value], before: atStart === range.including }];
  });
}

function parseCursor(input: unknown, orders: readonly Order[], names: Names): Cursor[] {
  if (input === undefined || input === null) return [];
  const { values, before } = asRecord(input, 'A cursor');
  const list = asList(values, 'values').map((value, i) => {
    const order = orders[i];
    if (!order) throw invalid('A cursor has more values than the query has orders.');
    return parseOperand(order.path, value, names);
  });
  return [{ values: list, before: before === true }];
}

function parseSelection(input: unknown): readonly FieldPath[] {
  return asList(asRecord(input, 'select').fields, 'fields')
    .map((field) => parseFieldPath(asText(asRecord(field, 'field').fieldPath, 'fieldPath')))
    .filter(([name]) => name !== documentName);
}

function compareWithCursor(document: Document, { values }: Cursor, orders: readonly Order[]): number {
  for (const [i, value] of values.entries()) {
    const order = orders[i];
    const stored = order && fieldOf(document, order.path);
    const difference = stored ? compareValues(stored, value) : 0;
    if (difference !== 0) return order?.descending ? -difference : difference;
  }
  return 0;
}

function compareDocuments(a: Document, b: Document, orders: readonly Order[]): number {
  for (const { path, descending } of orders) {
    const x = fieldOf(a, path);
    const y = fieldOf(b, path);
    const difference = x && y ? compareValues(x, y) : 0;
    if (difference !== 0) return descending ? -difference : difference;
  }
  return 0;
}
