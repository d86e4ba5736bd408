export const OVERLAP = 5;
const COUNT_WIDTH = 35;
const DIGIT_WIDTH = 15;

/** How many of the avatars are shown in a row of this width; the rest becomes a number. */
export function fittingAvatars(count: number, size: number, width: number): number {
  if (count * size - OVERLAP < width) return count;
  const countWidth = count > 99 ? COUNT_WIDTH + DIGIT_WIDTH : COUNT_WIDTH;
  return Math.min(count, Math.max(0, Math.floor((width - countWidth) / (size - OVERLAP))));
}
