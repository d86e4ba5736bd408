import type { Insets } from 'react-native';
import { boxStyles } from './boxStyles';
import { textStyles } from './textStyles';

export * from './colors';
export * from './fonts';
export * from './metrics';

const margin = (size: number): Required<Insets> => ({ top: size, bottom: size, left: size, right: size });

/** The shared style records. Colours, sizes and layout constants are exported beside them. */
export const AppTheme = {
  ...textStyles,
  ...boxStyles,
  hitSlop: margin(8),
  hitSlopLarge: margin(14),
};

/** What a component is given that draws either on an ordinary light screen or on a coloured one. */
export interface Theme {
  text?: string;
  surfaceDark?: string;
  surfaceLight?: string;
  style?: 'light';
  appGradientStart?: string;
  appGradientEnd?: string;
}
