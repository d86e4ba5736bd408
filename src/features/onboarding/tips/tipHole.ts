import type { LayoutRectangle } from 'react-native';
import type { Size } from '@/components/theme/dimensions';

/** What the dimming leaves free, in the window's coordinates. */
export interface TipHole extends LayoutRectangle {
  borderRadius?: number;
}

export interface HoleShape {
  /** How much larger than the control the hole is, both sides together. */
  padding?: number;
  paddingHorizontal?: number;
  paddingVertical?: number;
  borderRadius?: number;
  /** Towards the end of the line. */
  xOffset?: number;
  yOffset?: number;
}

export function holeAround(control: LayoutRectangle, shape: HoleShape, isRTL: boolean): TipHole {
  const { padding = 0, borderRadius, xOffset = 0, yOffset = 0 } = shape;
  const wider = shape.paddingHorizontal || padding;
  const higher = shape.paddingVertical || padding;
  return {
    x: control.x - wider / 2 + (isRTL ? -xOffset : xOffset),
    y: control.y - higher / 2 + yOffset,
    width: control.width + wider,
    height: control.height + higher,
    borderRadius,
  };
}

export function isOnScreen({ x, y, width, height }: LayoutRectangle, window: Size): boolean {
  return x + width > 0 && x < window.width && y + height > 0 && y < window.height;
}
