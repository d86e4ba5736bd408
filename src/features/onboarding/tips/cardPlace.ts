import type { LayoutRectangle } from 'react-native';
import type { Size } from '@/components/theme/dimensions';

const MAX_WIDTH = 600;
const SIDE_MARGIN = 15;
const GAP = 30;

/** The same place, counted from the side at which lines start. */
export function fromStart<Place extends LayoutRectangle>(place: Place, window: Size, isRTL: boolean): Place {
  return isRTL ? { ...place, x: window.width - place.x - place.width } : place;
}

/** Where a tip's card stands: on the hole's roomier side, lined up with it as far as the window allows. */
export function cardPlace(hole: LayoutRectangle, window: Size) {
  const width = Math.min(MAX_WIDTH, window.width - 2 * SIDE_MARGIN);
  const linedUp = hole.x < window.width / 2 ? hole.x + SIDE_MARGIN : hole.x + hole.width - SIDE_MARGIN - width;
  const start = Math.max(SIDE_MARGIN, Math.min(linedUp, window.width - SIDE_MARGIN - width));
  const holeBottom = hole.y + hole.height;
  return hole.y < window.height - holeBottom
    ? { width, start, top: holeBottom + GAP }
    : { width, start, bottom: window.height - hole.y + GAP };
}
