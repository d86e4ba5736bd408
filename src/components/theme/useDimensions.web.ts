import { useWindowDimensions } from 'react-native';
import { calculateDimensions, type CalculatedDimensions, type DimensionOptions, type Size } from './dimensions';

/** Only Android needs the root's layout. */
export function setRootLayout(_layout: Size): void {}

/** How wide and high a screen may draw. */
export const useDimensions = (options?: DimensionOptions): CalculatedDimensions =>
  calculateDimensions(useWindowDimensions(), options);
