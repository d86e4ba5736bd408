import { type ComponentType, createElement, type FunctionComponent, lazy, useState } from 'react';
import { lazyLoadModule } from '@/domain/platform/modules';

type Loader = () => Promise<object>;

/** The files of lazy views by what fetches them, null until they are there. Views with the same loader are there together. */
const files = new Map<Loader, object | null>();
const failed = new Set<() => void>();

/** A component that is fetched when it is drawn first. */
export function lazyView<Name extends string, Props extends object>(
  loader: () => Promise<{ readonly [Key in Name]: ComponentType<Props> }>,
  name: Name,
): FunctionComponent<Props> {
  if (!files.has(loader)) files.set(loader, null);
  const getFetched = () => (files.get(loader) as Awaited<ReturnType<typeof loader>> | null)?.[name];
  const create = () =>
    lazy<ComponentType<Props>>(async () => {
      try {
        return { default: (await lazyLoadModule(() => fetchViews(loader)))[name] };
      } catch (error) {
        failed.add(() => (view = create()));
        throw error;
      }
    });
  let view = create();
  return function LazyView(props) {
    // A lazy view suspends even when its code is there, and React then keeps the fallback for 300 ms.
    const [ready] = useState(getFetched);
    return createElement(ready ?? view, props);
  };
}

/** Fetches the file of lazy views before one of them is drawn. */
export async function fetchViews<File extends object>(loader: () => Promise<File>): Promise<File> {
  const file = await loader();
  files.set(loader, file);
  return file;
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
    for (const [loader, file] of files) if (!file) await fetchViews(loader);
  } catch {
    // Whoever opens the view will ask for it again.
  }
}
