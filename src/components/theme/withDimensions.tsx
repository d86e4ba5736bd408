import type { ComponentType } from 'react';
import type { CalculatedDimensions, DimensionOptions } from './dimensions';
import { useDimensions } from './useDimensions';

/** Passes what `useDimensions` tells on as properties. */
export function withDimensions<Props extends object>(
  Component: ComponentType<Props & CalculatedDimensions>,
  options?: DimensionOptions,
) {
  return function WithDimensions(props: Omit<Props, keyof CalculatedDimensions>) {
    const dimensions = useDimensions(options);
    return <Component {...(props as Props)} {...dimensions} />;
  };
}
