import type { Size } from '../theme/dimensions';
import { isRTL } from '../theme/direction';
import { spacing } from '../theme';

/** Where a field stands in the window. */
export interface FieldFrame extends Size {
  x: number;
  y: number;
}

const MAX_HEIGHT = 200;

/** A list under its field, from where the field begins; low in the window it moves up as far as it must. */
export function dropdownPlace(field: FieldFrame, window: Size) {
  const below = field.y + field.height + spacing('sm');
  const lowest = window.height - MAX_HEIGHT - spacing('lg');
  return {
    top: Math.max(0, Math.min(below, lowest)),
    start: isRTL ? window.width - field.x - field.width : field.x,
    maxHeight: MAX_HEIGHT,
    maxWidth: window.width - 2 * spacing('lg'),
  };
}
