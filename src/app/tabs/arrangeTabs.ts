import type { TabRoute } from '@/services/navigation/routes';

const MAX_TABS = 4;

/** Takes a tab off the bar or puts it on; on a full bar it takes the last place. */
export function toggleTab(routes: readonly TabRoute[], route: TabRoute): TabRoute[] {
  if (routes.includes(route)) return routes.filter((other) => other !== route);
  return [...routes.slice(0, MAX_TABS - 1), route];
}

/** The order while one item is held with its start at `x`. The others make room for it. */
export function orderWhileHeld<Item>(order: readonly Item[], held: Item, x: number, width: number): Item[] {
  'worklet';
  const others = order.filter((item) => item !== held);
  const place = Math.min(Math.max(Math.round(x / width), 0), others.length);
  return [...others.slice(0, place), held, ...others.slice(place)];
}
