import type { DatabaseChange, Json } from '../contracts';
import { refuse } from './compiler';

export type Path = readonly string[];
/** One state of the database: what is stored, or what will be once a write is done. */
export type State = (path: Path) => Json;

/** A place in the database as the rules see it: `data`, `newData` and `root`. */
export class Snapshot {
  constructor(
    private readonly state: State,
    private readonly path: Path,
  ) {}

  value(): Json {
    return this.state(this.path);
  }

  child(path: string): Snapshot {
    const names = (path.startsWith('/') ? path.slice(1) : path).split('/');
    // An empty value in the middle of a path would lead to some other place.
    return names.includes('') ? refuse() : new Snapshot(this.state, this.path.concat(names));
  }

  parent(): Snapshot {
    return this.path.length === 0 ? refuse() : new Snapshot(this.state, this.path.slice(0, -1));
  }
}

interface Branch {
  /** The new value here; undefined while only something below changes. */
  value: Json | undefined;
  children: Map<string, Branch>;
  /** Kept once it was put together: every path of a write may ask for the record around it. */
  merged?: Json;
}

/** The state after the changes. Values are only put together where a rule looks at them. */
export function stateAfter(changes: readonly DatabaseChange[], stored: State): State {
  const root = branch();
  for (const [path, value] of changes) {
    let at = root;
    for (const name of path) {
      const next = at.children.get(name) ?? branch();
      at.children.set(name, next);
      at = next;
    }
    at.value = value;
  }
  return (path) => {
    let at = root;
    for (const [depth, name] of path.entries()) {
      if (at.value !== undefined) return below(at.value, path.slice(depth));
      const next = at.children.get(name);
      if (!next) return stored(path);
      at = next;
    }
    return merge(stored(path), at);
  };
}

export function isBranch(value: Json): value is { [key: string]: Json } {
  return typeof value === 'object' && value !== null;
}

function childOf(value: Json, name: string): Json {
  return isBranch(value) && Object.hasOwn(value, name) ? (value[name] ?? null) : null;
}

const branch = (): Branch => ({ value: undefined, children: new Map() });

const below = (value: Json, path: Path): Json => path.reduce(childOf, value);

function merge(value: Json, changes: Branch): Json {
  if (changes.value !== undefined) return changes.value;
  if (changes.merged !== undefined) return changes.merged;
  const merged = new Map(isBranch(value) ? Object.entries(value) : []);
  for (const [name, child] of changes.children) {
    const next = merge(childOf(value, name), child);
    if (next === null) merged.delete(name);
    else merged.set(name, next);
  }
  return (changes.merged = merged.size === 0 ? null : Object.fromEntries(merged));
}
