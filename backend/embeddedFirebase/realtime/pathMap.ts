import type { Path } from './paths';

/** Things filed by path, so that those which a change concerns are found without looking at all. */
export interface PathMap<T> {
  get(path: Path): T | undefined;
  getOrCreate(path: Path, create: () => T): T;
  delete(path: Path): void;
  /** What is filed at this path, above it and below it. */
  touching(path: Path): T[];
}

interface Place<T> {
  item?: T;
  below: Map<string, Place<T>>;
}

export function createPathMap<T>(): PathMap<T> {
  const root: Place<T> = { below: new Map() };

  return {
    get(path) {
      let place: Place<T> | undefined = root;
      for (const key of path) place = place?.below.get(key);
      return place?.item;
    },
    getOrCreate(path, create) {
      let place = root;
      for (const key of path) {
        const next: Place<T> = place.below.get(key) ?? { below: new Map() };
        place.below.set(key, next);
        place = next;
      }
      return (place.item ??= create());
    },
    delete(path) {
      prune(root, path, 0);
    },
    touching(path) {
      const found: T[] = [];
      let place: Place<T> | undefined = root;
      for (const key of path) {
        if (place.item !== undefined) found.push(place.item);
        place = place.below.get(key);
        if (!place) return found;
      }
      collect(place, found);
      return found;
    },
  };
}

function collect<T>(place: Place<T>, found: T[]): void {
  if (place.item !== undefined) found.push(place.item);
  for (const next of place.below.values()) collect(next, found);
}

/** Takes the item away, and the places that led to nothing else. */
function prune<T>(place: Place<T>, path: Path, depth: number): void {
  const key = path[depth];
  if (key === undefined) {
    delete place.item;
    return;
  }
  const next = place.below.get(key);
  if (!next) return;
  prune(next, path, depth + 1);
  if (next.item === undefined && next.below.size === 0) place.below.delete(key);
}
