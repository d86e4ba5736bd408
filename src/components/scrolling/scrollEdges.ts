export interface ScrollExtent {
  offset: number;
  /** The content's size along the axis. */
  totalSize: number;
  /** The part that can be seen. */
  layoutSize: number;
}

/** Content shows its end faintly while this little of it is hidden. */
const FULL_FADE = 10;

const opacityOf = (hidden: number) => {
  'worklet';
  return Math.min(Math.max(hidden / FULL_FADE, 0), 1);
};

/** How much the fades at the two ends show. In the browser, offsets of rows that run right to left count down from 0. */
export function edgeOpacities({ offset, totalSize, layoutSize }: ScrollExtent, countsDown = false) {
  'worklet';
  const room = totalSize - layoutSize;
  const before = countsDown ? room + offset : offset;
  return { near: opacityOf(before), far: opacityOf(room - before) };
}
