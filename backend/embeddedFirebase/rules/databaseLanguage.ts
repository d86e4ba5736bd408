import { type Dialect, refuse } from './compiler';
import { Snapshot } from './snapshot';

/** The language of database.rules.json. */
export const databaseLanguage: Dialect = {
  lenient: false,
  matchesWhole: false,
  number: Number,
  // Claims and query settings that are missing read as null.
  member: (of, name) => {
    if (typeof of === 'string' && name === 'length') return of.length;
    return isObject(of) ? (Object.hasOwn(of, name) ? (of[name] ?? null) : null) : refuse();
  },
  element: () => refuse(),
  path: () => refuse(),
  map: () => refuse(),
  operators: {
    '==': same,
    '===': same,
    '!=': (left, right) => !same(left, right),
    '!==': (left, right) => !same(left, right),
    '<': (left, right) => compare(left, right) < 0,
    '<=': (left, right) => compare(left, right) <= 0,
    '>': (left, right) => compare(left, right) > 0,
    '>=': (left, right) => compare(left, right) >= 0,
    '+': (left, right) =>
      typeof left === 'string' || typeof right === 'string'
        ? `${printable(left)}${printable(right)}`
        : number(left) + number(right),
    '-': (left, right) => number(left) - number(right),
    '*': (left, right) => number(left) * number(right),
    '/': (left, right) => number(left) / number(right),
    '%': (left, right) => number(left) % number(right),
  },
  types: {},
  members: {
    auth: ['uid', 'token', 'provider'],
    query: ['orderByKey', 'orderByChild', 'orderByValue', 'startAt', 'endAt', 'equalTo', 'limitToFirst', 'limitToLast'],
  },
  methods: {
    val: (self) => place(self).value(),
    exists: (self) => place(self).value() !== null,
    parent: (self) => place(self).parent(),
    child: (self, path) => place(self).child(text(path)),
    hasChild: (self, path) => place(self).child(text(path)).value() !== null,
    hasChildren: (self, names) =>
      Array.isArray(names) && names.every((name) => place(self).child(text(name)).value() !== null),
    isString: (self) => typeof place(self).value() === 'string',
    isNumber: (self) => typeof place(self).value() === 'number',
    isBoolean: (self) => typeof place(self).value() === 'boolean',
    contains: (self, part) => text(self).includes(text(part)),
    beginsWith: (self, part) => text(self).startsWith(text(part)),
    endsWith: (self, part) => text(self).endsWith(text(part)),
    replace: (self, part, by) => text(self).replaceAll(text(part), () => text(by)),
    toLowerCase: (self) => text(self).toLowerCase(),
    toUpperCase: (self) => text(self).toUpperCase(),
  },
};

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !(value instanceof Snapshot);

const place = (value: unknown): Snapshot => (value instanceof Snapshot ? value : refuse());
const text = (value: unknown): string => (typeof value === 'string' ? value : refuse());
const number = (value: unknown): number => (typeof value === 'number' ? value : refuse());
const printable = (value: unknown): string => (typeof value === 'number' ? String(value) : text(value));

/** Whole records cannot be compared, only told from nothing and from single values. */
function same(left: unknown, right: unknown): boolean {
  return isObject(left) && isObject(right) ? refuse() : left === right;
}

function compare(left: unknown, right: unknown): number {
  if (typeof left === 'string' && typeof right === 'string') return left < right ? -1 : left > right ? 1 : 0;
  return number(left) - number(right);
}
