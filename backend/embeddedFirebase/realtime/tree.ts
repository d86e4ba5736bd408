import type { Json } from '../contracts';
import type { Path } from './paths';

export type Branch = Record<string, Json>;

/** A child's place in an order: by value, then by key. */
export interface Entry {
  key: string;
  value: Json;
}

/** All data as one JSON value that is changed in place. What `get` returns is live: read it at once, never keep it. */
export interface Tree {
  get(path: Path): Json;
  put(path: Path, value: Json): void;
  /** The children of a branch as they count in an order, not sorted yet. */
  entries(path: Path, order: string): Entry[];
  /** Where a write at `path` begins to replace: a leaf on the way has to give way to a branch. */
  topOf(path: Path): Path;
}

export function createTree(): Tree {
  let root: Json = null;
  const get = (path: Path): Json => {
    let value = root;
    for (const key of path) value = childOf(value, key);
    return value;
  };
  return {
    get,
    put(path, value) {
      // Removing what is not there must not turn a leaf above it into an empty branch.
      if (value !== null || get(path) !== null) root = replace(root, path, 0, value);
    },
    entries(path, order) {
      const children = get(path);
      if (!isBranch(children)) return [];
      return Object.keys(children).map((key) => entryOf(order, key, childOf(children, key)));
    },
    topOf(path) {
      const depth = path.findIndex((_key, above) => {
        const value = get(path.slice(0, above));
        return value !== null && !isBranch(value);
      });
      return depth === -1 ? path : path.slice(0, depth);
    },
  };
}

export const isBranch = (value: unknown): value is Branch => typeof value === 'object' && value !== null;

export const childOf = (value: Json, key: string): Json =>
  isBranch(value) && Object.hasOwn(value, key) ? (value[key] ?? null) : null;

// All branches are equal in an order; holding on to the real ones would keep old data in memory.
const ANY_BRANCH: Json = {};

/** The order is ".key", ".value" or the path of a child. */
export function entryOf(order: string, key: string, child: Json): Entry {
  if (order === '.key') return { key, value: null };
  let value = child;
  if (order !== '.value') for (const part of order.split('/')) value = childOf(value, part);
  return { key, value: isBranch(value) ? ANY_BRANCH : value };
}

export function copy(value: Json): Json {
  if (!isBranch(value)) return value;
  const result: Branch = {};
  for (const key of Object.keys(value)) result[key] = copy(value[key] ?? null);
  return result;
}

/** Returns what stands in place of `node` afterwards: a branch that lost its last child is gone as well. */
function replace(node: Json, path: Path, depth: number, value: Json): Json {
  const key = path[depth];
  if (key === undefined) return value;
  const branch = isBranch(node) ? node : {};
  const child = replace(childOf(branch, key), path, depth + 1, value);
  if (child === null) return removeChild(branch, key) === 0 ? null : branch;
  if (!Object.hasOwn(branch, key)) countChild(branch);
  branch[key] = child;
  return branch;
}

/** Numbers of children, kept once known: counting a large branch takes milliseconds. */
const sizes = new WeakMap<Branch, number>();

function removeChild(branch: Branch, key: string): number {
  const size = (sizes.get(branch) ?? Object.keys(branch).length) - 1;
  sizes.set(branch, size);
  delete branch[key];
  return size;
}

function countChild(branch: Branch): void {
  const size = sizes.get(branch);
  if (size !== undefined) sizes.set(branch, size + 1);
}
