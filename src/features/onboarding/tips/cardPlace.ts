import type { LayoutRectangle } from 'react-native';
import type { Size } from '@/components/theme/dimensions';

const MAX_WIDTH = 600;
const SIDE_MARGIN = 15;
const GAP = 30;

/** The same place, counted from the side at which lines start. */
export function fromStart<Place extends LayoutRectangle>(place: Place, window: Size, isRTL: boolean): Place {
  return isRTL ? { ...place, x: window.width - place.x - place.width } : place;
}

/** Where a tip's card stands: on the hole's roomier side, lined up with it as far as the frame, a dialog or the window, allows. */
export function cardPlace(hole: LayoutRectangle, window: Size, frame: LayoutRectangle = { x: 0, y: 0, ...window }) {
  const width = Math.min(MAX_WIDTH, frame.width - 2 * SIDE_MARGIN);
  const [first, last] = [frame.x + SIDE_MARGIN, frame.x + frame.width - SIDE_MARGIN - width];
  const isAtStart = hole.x < frame.x + frame.width / 2;
  const linedUp = isAtStart ? hole.x + SIDE_MARGIN : hole.x + hole.width - SIDE_MARGIN - width;
  const start = Math.max(first, Math.min(linedUp, last));
  const holeBottom = hole.y + hole.height;
  return hole.y - frame.y < frame.y + frame.height - holeBottom
    ? { width, start, top: holeBottom + GAP }
    : { width, start, bottom: window.height - hole.y + GAP };
}
