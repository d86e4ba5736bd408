import { type ComponentType, lazy } from 'react';
import { lazyLoadModule } from '@/domain/modules';

/** A component that is fetched when it is drawn first. */
export const lazyView = <Name extends string, Props>(
  loader: () => Promise<{ readonly [Key in Name]: ComponentType<Props> }>,
  name: Name,
) => lazy(async () => ({ default: (await lazyLoadModule(loader))[name] }));
