export type Queue = <Result>(keys: string | readonly string[], work: () => Promise<Result>) => Promise<Result>;

/** Runs work one after another, by key: it waits for all that was given before it under any of its keys, however that ends. */
export function createQueue(): Queue {
  const last = new Map<string, Promise<unknown>>();
  return (keys, work) => {
    const names = typeof keys === 'string' ? [keys] : keys;
    const result = Promise.allSettled(names.map((name) => last.get(name))).then(work);
    const forget = () => {
      for (const name of names) if (last.get(name) === result) last.delete(name);
    };
    for (const name of names) last.set(name, result);
    result.then(forget, forget);
    return result;
  };
}
