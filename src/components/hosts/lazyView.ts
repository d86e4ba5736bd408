import { type ComponentType, createElement, type FunctionComponent, lazy } from 'react';
import { lazyLoadModule } from '@/domain/platform/modules';

const unfetched = new Set<() => Promise<unknown>>();
const failed = new Set<() => void>();

/** A component that is fetched when it is drawn first. */
export function lazyView<Name extends string, Props extends object>(
  loader: () => Promise<{ readonly [Key in Name]: ComponentType<Props> }>,
  name: Name,
): FunctionComponent<Props> {
  const create = () =>
    lazy<ComponentType<Props>>(async () => {
      try {
        const View = (await lazyLoadModule(loader))[name];
        unfetched.delete(loader);
        return { default: View };
      } catch (error) {
        failed.add(() => (view = create()));
        throw error;
      }
    });
  let view = create();
  unfetched.add(loader);
  return (props) => createElement(view, props);
}

/** React keeps a failed view for good; after this, those are fetched anew when they are drawn. */
export function forgetFailedViews(): void {
  for (const forget of failed) forget();
  failed.clear();
}

/** Fetches what has not been drawn yet, one after the other, so that it is there when the connection is not. */
export async function fetchRemainingViews(): Promise<void> {
  try {
    for (const load of unfetched) {
      await load();
      unfetched.delete(load);
    }
  } catch {
    // Whoever opens the view will ask for it again.
  }
}
