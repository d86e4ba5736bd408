/** Records by key, as a plain record or as a map. */
export type Cache<T> = Readonly<Record<string, T>> | { get(key: string): T | undefined };

export function getValueFromCache<T>(cache: Cache<T> | null | undefined, key: string): T | undefined {
  if (!cache) return undefined;
  if (isMap(cache)) return cache.get(key);
  return Object.hasOwn(cache, key) ? cache[key] : undefined;
}

function isMap<T>(cache: Cache<T>): cache is { get(key: string): T | undefined } {
  return typeof cache.get === 'function';
}
