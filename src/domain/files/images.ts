export interface Dimensions {
  width: number;
  height: number;
}

/** The largest size of an image that fits its bounds, keeps its shape and does not enlarge it. */
export function getDimensionsWithBounds(
  width: number,
  height: number,
  maxWidth: number,
  maxHeight: number,
  boundingWidth = Infinity,
  boundingHeight = Infinity,
): Dimensions {
  const scale = Math.min(1, Math.min(maxWidth, boundingWidth) / width, Math.min(maxHeight, boundingHeight) / height);
  return { width: width * scale, height: height * scale };
}
