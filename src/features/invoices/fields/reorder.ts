export interface Drag {
  /** The index of the row that is held. */
  from: number;
  /** Downward. */
  distance: number;
}

/** The held row takes the place of every row whose middle its edge has passed. */
export function dropPlace(heights: readonly number[], { from, distance }: Drag): number {
  const step = distance < 0 ? -1 : 1;
  let place = from;
  let left = Math.abs(distance);
  for (let next = heights[place + step]; next !== undefined && left > next / 2; next = heights[place + step]) {
    left -= next;
    place += step;
  }
  return place;
}

/** How far a row stands from its place: the held one follows the drag, those that it has passed make way. */
export function rowOffset(heights: readonly number[], drag: Drag, index: number): number {
  const { from, distance } = drag;
  const room = heights[from] ?? 0;
  if (index === from) return Math.min(Math.max(distance, -sum(heights.slice(0, from))), sum(heights.slice(from + 1)));
  const place = dropPlace(heights, drag);
  if (index > from) return index <= place ? -room : 0;
  return index >= place ? room : 0;
}

export function moveItem<Item>(items: readonly Item[], from: number, to: number): Item[] {
  const moved = [...items];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}

const sum = (heights: readonly number[]) => heights.reduce((total, height) => total + height, 0);
