const MAX_ZOOM = 4;
/** A swipe down that goes further closes the picture. */
export const CLOSE_DISTANCE = 100;

export function boundZoom(zoom: number): number {
  'worklet';
  return Math.min(Math.max(zoom, 1), MAX_ZOOM);
}

/** Keeps a picture's edge from coming further into the window than the window's edge. */
export function boundMove(move: number, pictureSize: number, windowSize: number): number {
  'worklet';
  const room = Math.max(0, (pictureSize - windowSize) / 2);
  return Math.min(Math.max(move, -room), room);
}
