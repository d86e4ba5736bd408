import { type ComponentType, createElement, type FunctionComponent, lazy, useState } from 'react';
import { lazyLoadModule } from '@/domain/platform/modules';

const unfetched = new Set<() => Promise<unknown>>();
const failed = new Set<() => void>();

/** A component that is fetched when it is drawn first. */
export function lazyView<Name extends string, Props extends object>(
  loader: () => Promise<{ readonly [Key in Name]: ComponentType<Props> }>,
  name: Name,
): FunctionComponent<Props> {
  let fetched: ComponentType<Props> | undefined;
  const load = async (fetch: () => ReturnType<typeof loader>) => {
    fetched = (await fetch())[name];
    unfetched.delete(fetchAhead);
    return { default: fetched };
  };
  const fetchAhead = () => load(loader);
  const create = () =>
    lazy<ComponentType<Props>>(async () => {
      try {
        return await load(() => lazyLoadModule(loader));
      } catch (error) {
        failed.add(() => (view = create()));
        throw error;
      }
    });
  let view = create();
  unfetched.add(fetchAhead);
  return function LazyView(props) {
    // A lazy view suspends even when its code is there, and React then keeps the fallback for 300 ms.
    const [ready] = useState(() => fetched);
    return createElement(ready ?? view, props);
  };
}

/** Browsers keep the answer for a file that they could not fetch, at least some of them: there, only a new page helps. */
export const hasFailedView = (): boolean => failed.size > 0;

/** React keeps a failed view for good; after this, those are fetched anew when they are drawn. */
export function forgetFailedViews(): void {
  for (const forget of failed) forget();
  failed.clear();
}

/** Fetches what has not been drawn yet, one after the other, so that it is there when the connection is not. */
export async function fetchRemainingViews(): Promise<void> {
  try {
    for (const load of unfetched) await load();
  } catch {
    // Whoever opens the view will ask for it again.
  }
}
