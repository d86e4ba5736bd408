/** The items of the pages by their numbers, which may be negative. */
export type InfiniteData<Item> = Partial<Record<number, Item>>;

/** "left" leads to the next page and "right" to the previous one, in both directions of writing. */
export type PageDirection = 'left' | 'right';

export const FIRST_KEYS: readonly number[] = [0, 1, 2];

const FLICK_SPEED = 500;

/** By how many pages a drag moves on: past a third of the width, or as a flick. */
export function getPageStep(translation: number, velocity: number, width: number, isRTL: boolean): -1 | 0 | 1 {
  'worklet';
  if (translation > width / 3 || velocity > FLICK_SPEED) return isRTL ? 1 : -1;
  if (translation < -width / 3 || velocity < -FLICK_SPEED) return isRTL ? -1 : 1;
  return 0;
}

export const buildInifiteData = <Item>(dataKeys: readonly number[], items: readonly Item[]): InfiniteData<Item> =>
  Object.fromEntries(dataKeys.map((key, index) => [key, items[index]]));

/** Other items on the same pages. */
export function replaceInfiniteData<Item>(data: InfiniteData<unknown>, items: readonly Item[]): InfiniteData<Item> {
  const keys = Object.keys(data).map(Number);
  keys.sort((a, b) => a - b);
  return buildInifiteData(keys, items);
}
