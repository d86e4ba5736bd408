import { type Dialect, refuse } from './compiler';
import { DocumentPath, Fields, ListWith, Opaque, Timestamp } from './fields';

/** The language of firestore.rules and storage.rules. */
export const documentLanguage: Dialect = {
  lenient: true,
  matchesWhole: true,
  number: (text) => (text.includes('.') ? Number(text) : BigInt(text)),
  member: (of, name) => fields(of).get(name),
  element: (of, key) => {
    if (!Array.isArray(of)) return fields(of).get(text(key));
    const index = Number(key);
    return typeof key === 'bigint' && index < of.length ? of.at(index) : refuse();
  },
  map: (entries) => new Fields(Object.fromEntries(entries)),
  path: (parts) => {
    const names = parts.map(text);
    // A name from data must not reach into another document.
    if (names.some((name) => name === '' || name.includes('/')) || names[0] !== 'databases') return refuse();
    return new DocumentPath(names.slice(3).join('/'));
  },
  operators: {
    '==': same,
    '!=': (left, right) => !same(left, right),
    in: contains,
    '<': (left, right) => compare(left, right) < 0,
    '<=': (left, right) => compare(left, right) <= 0,
    '>': (left, right) => compare(left, right) > 0,
    '>=': (left, right) => compare(left, right) >= 0,
    '+': (left, right) => (typeof left === 'string' ? left + text(right) : calculate('+', left, right)),
    '-': (left, right) => calculate('-', left, right),
    '*': (left, right) => calculate('*', left, right),
    '/': (left, right) => calculate('/', left, right),
    '%': (left, right) => calculate('%', left, right),
  },
  types: {
    string: (value) => typeof value === 'string',
    bool: (value) => typeof value === 'boolean',
    int: (value) => typeof value === 'bigint',
    float: (value) => typeof value === 'number',
    number: (value) => typeof value === 'number' || typeof value === 'bigint',
    list: (value) => Array.isArray(value) || value instanceof ListWith,
    map: (value) => value instanceof Fields,
    timestamp: (value) => value instanceof Timestamp,
  },
  members: { request: ['auth', 'resource', 'time'] },
  methods: {
    size: (self) => BigInt(typeof self === 'string' ? self.length : items(self).length),
    lower: (self) => text(self).toLowerCase(),
    upper: (self) => text(self).toUpperCase(),
    toMillis: (self) => (self instanceof Timestamp ? BigInt(Math.floor(self.microseconds / 1000)) : refuse()),
    get: (self, name, otherwise) => (fields(self).has(text(name)) ? fields(self).get(text(name)) : otherwise),
    keys: (self) => fields(self).names(),
    values: (self) =>
      fields(self)
        .names()
        .map((name) => fields(self).get(name)),
    diff: (self, before) => new Difference(fields(self), fields(before)),
    addedKeys: (self) => difference(self).keys((before, after) => after && !before),
    removedKeys: (self) => difference(self).keys((before, after) => before && !after),
    changedKeys: (self) => difference(self).keys((before, after) => before && after),
    affectedKeys: (self) => difference(self).keys(() => true),
    hasAll: (self, wanted) => without(items(wanted), items(self)).length === 0,
    hasOnly: (self, allowed) => without(items(self), items(allowed)).length === 0,
    hasAny: (self, wanted) => without(items(wanted), items(self)).length < items(wanted).length,
    removeAll: (self, unwanted) => without(items(self), items(unwanted)),
    join: (self, separator) => items(self).map(text).join(text(separator)),
    concat: (self, more) => [...items(self), ...items(more)],
  },
};

/** The keys under which two maps differ. */
class Difference {
  constructor(
    private readonly after: Fields,
    private readonly before: Fields,
  ) {}

  keys(wanted: (before: boolean, after: boolean) => boolean): Set<unknown> {
    const [after, before] = [new Set(this.after.names()), new Set(this.before.names())];
    const differs = (name: string) =>
      before.has(name) !== after.has(name) || !same(this.before.get(name), this.after.get(name));
    return new Set([...before, ...after].filter((name) => wanted(before.has(name), after.has(name)) && differs(name)));
  }
}

const fields = (value: unknown): Fields => (value instanceof Fields ? value : refuse());
const difference = (value: unknown): Difference => (value instanceof Difference ? value : refuse());
const text = (value: unknown): string => (typeof value === 'string' ? value : refuse());

function items(value: unknown): readonly unknown[] {
  if (value instanceof Fields) return value.names();
  return Array.isArray(value) ? value : value instanceof Set ? [...value] : refuse();
}

function without(all: readonly unknown[], unwanted: readonly unknown[]): unknown[] {
  const known = new Set(unwanted.map(identity));
  return all.filter((item) => !known.has(identity(item)));
}

function contains(item: unknown, container: unknown): boolean {
  if (container instanceof Fields) return container.has(text(item));
  if (container instanceof ListWith) return same(item, container.item) || refuse();
  return items(container).some((other) => same(item, other));
}

function same(left: unknown, right: unknown): boolean {
  if (left === null || right === null || (typeof left === 'string' && typeof right === 'string')) return left === right;
  return identity(left) === identity(right);
}

/** Equal values have equal texts. */
function identity(value: unknown): string {
  if (typeof value === 'string') return JSON.stringify(value);
  if (Array.isArray(value)) return `[${value.map(identity).join()}]`;
  if (value instanceof Set) return `set ${[...value].map(identity).toSorted().join()}`;
  if (value instanceof Timestamp) return `at ${value.microseconds}`;
  if (value instanceof Opaque) return `value ${value.text}`;
  if (value instanceof DocumentPath) return `path ${value.path}`;
  if (value instanceof Fields) {
    const entries = value.names().map((name) => `${JSON.stringify(name)}:${identity(value.get(name))}`);
    return `{${entries.toSorted().join()}}`;
  }
  return typeof value === 'object' && value !== null ? refuse() : String(value);
}

function compare(left: unknown, right: unknown): number {
  if (left instanceof Timestamp && right instanceof Timestamp) return left.microseconds - right.microseconds;
  if (typeof left === 'string' && typeof right === 'string') return left < right ? -1 : left > right ? 1 : 0;
  return isNumber(left) && isNumber(right) ? (left < right ? -1 : left > right ? 1 : 0) : refuse();
}

const isNumber = (value: unknown) => typeof value === 'number' || typeof value === 'bigint';

type Sign = '+' | '-' | '*' | '/' | '%';
const WHOLE: Readonly<Record<Sign, (a: bigint, b: bigint) => bigint>> = {
  '+': (a, b) => a + b,
  '-': (a, b) => a - b,
  '*': (a, b) => a * b,
  '/': (a, b) => a / b,
  '%': (a, b) => a % b,
};
const REAL: Readonly<Record<Sign, (a: number, b: number) => number>> = {
  '+': (a, b) => a + b,
  '-': (a, b) => a - b,
  '*': (a, b) => a * b,
  '/': (a, b) => a / b,
  '%': (a, b) => a % b,
};

/** Whole numbers stay whole, also when divided. */
function calculate(sign: Sign, left: unknown, right: unknown): bigint | number {
  if (typeof left === 'bigint' && typeof right === 'bigint') return WHOLE[sign](left, right);
  return isNumber(left) && isNumber(right) ? REAL[sign](Number(left), Number(right)) : refuse();
}
