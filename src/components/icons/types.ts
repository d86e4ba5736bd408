import type { FunctionComponent } from 'react';
import type { ColorValue, StyleProp, ViewStyle } from 'react-native';

export interface DrawingProps {
  width?: number;
  height?: number;
  /** The colour; drawings with colours of their own keep them. */
  fill?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

export type Drawing = FunctionComponent<DrawingProps>;

/** A drawing in one colour: lines, areas, and white lines over the areas. */
export interface Glyph {
  line?: string;
  area?: string;
  over?: string;
  lineWidth?: number;
  /** The part of the plane that the drawing fills; a square of 24 unless given. */
  box?: string;
}
