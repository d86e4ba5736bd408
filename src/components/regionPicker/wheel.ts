import { getRegionData, getSelectedLocaleIndex } from '@/domain/regions/regions';
import type { Country } from '@/domain/regions/countries';

/** The height of a row, of the band in the middle and of a step of the wheel. */
export const ITEM_HEIGHT = 84;

/** The wheel of regions. Its offset is not in here: it moves with every frame. */
export interface Wheel {
  search: string;
  /** What is on the wheel. */
  regions: readonly Country[];
  /** The region that was last sent to the band or came to rest under it. */
  chosen?: Country;
  /** Where the wheel is on its way to. Nothing once it stands or somebody has taken hold of it. */
  target: Target | null;
}

interface Target {
  index: number;
  animated: boolean;
}

/** Dollars and the flag of the United States stand for unknown regions, and so does the country itself. */
export function openWheel(code: string): Wheel {
  const regions = getRegionData();
  const index = [code, 'us'].map((region) => getSelectedLocaleIndex(regions, region)).find((found) => found >= 0) ?? 0;
  return { search: '', regions, chosen: regions[index], target: { index, animated: false } };
}

/** The row under the band, or the one that will be there in a moment. */
export function currentIndex({ regions, target }: Wheel, offset: number): number {
  const index = target ? target.index : Math.round(offset / ITEM_HEIGHT);
  return Math.max(0, Math.min(index, regions.length - 1));
}

export const currentRegion = (wheel: Wheel, offset: number): Country | undefined =>
  wheel.regions[currentIndex(wheel, offset)];

/** Sends the wheel to a row, unless it is there or on its way already. */
export function sendWheel(wheel: Wheel, offset: number, index: number): Wheel {
  return index === currentIndex(wheel, offset) ? wheel : headFor(wheel, index, true);
}

/** Moves by rows, as far as there are any. */
export function stepWheel(wheel: Wheel, offset: number, rows: number): Wheel {
  const last = wheel.regions.length - 1;
  return sendWheel(wheel, offset, Math.max(0, Math.min(currentIndex(wheel, offset) + rows, last)));
}

/** Somebody moves the wheel by hand: where it was sent before counts no longer. */
export const holdWheel = (wheel: Wheel): Wheel => (wheel.target ? { ...wheel, target: null } : wheel);

export function restWheel(wheel: Wheel, offset: number): Wheel {
  const held = holdWheel(wheel);
  const chosen = currentRegion(held, offset);
  return chosen && chosen !== held.chosen ? { ...held, chosen } : held;
}

/** A search goes to its first match. When it is emptied, the region under the band stays there. */
export function searchWheel(wheel: Wheel, offset: number, search: string): Wheel {
  const chosen = currentRegion(wheel, offset) ?? wheel.chosen;
  const regions = regionsStartingWith(search);
  const found: Wheel = { search, regions, chosen, target: null };
  return search ? headFor(found, 0, true) : headFor(found, chosen ? regions.indexOf(chosen) : 0, false);
}

function headFor(wheel: Wheel, index: number, animated: boolean): Wheel {
  const chosen = wheel.regions[index];
  return chosen ? { ...wheel, chosen, target: { index, animated } } : wheel;
}

function regionsStartingWith(search: string): readonly Country[] {
  const start = search.toUpperCase();
  return start ? getRegionData().filter(({ name }) => name.toUpperCase().startsWith(start)) : getRegionData();
}
