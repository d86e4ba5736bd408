export const ASPECT = 9 / 16;

export interface Screen {
  width: number;
  height: number;
  topInset: number;
  /** The tab bar with the inset under it. */
  bottomBar: number;
  margin: number;
}

/** The small window before it is dragged: in the corner at the end of the line, above the tab bar. */
export function minimizedWindow({ width: screenWidth, bottomBar, margin }: Screen) {
  'worklet';
  const width = Math.min(screenWidth * 0.8, 500);
  return { width, height: width * ASPECT, bottom: bottomBar + margin, end: margin };
}

/** Where it comes to rest after a drag: at the nearer side, and whole on the screen. `x` counts towards the end. */
export function snapPosition(pan: { x: number; y: number }, screen: Screen) {
  'worklet';
  const { width, height, bottom, end } = minimizedWindow(screen);
  const toOtherSide = screen.margin - (screen.width - end - width);
  const toTop = screen.margin + screen.topInset - (screen.height - bottom - height);
  return { x: pan.x < toOtherSide / 2 ? toOtherSide : 0, y: Math.max(toTop, Math.min(pan.y, 0)) };
}
