// Every place on the timeline is in minutes from the start of the shift; only the views know pixels.

export interface Stretch {
  start: number;
  end: number;
  type: 'remaining' | 'blocked';
}

export interface Scale {
  length: number;
  /** The first and the last place at which the clock shows a multiple of ten minutes, or else the shift's own ends. */
  firstMark: number;
  lastMark: number;
}

export type Handle = 'start' | 'end';
export type Places = Record<Handle, number>;
export interface Handles extends Places {
  /** The one under the finger. */
  moving: Handle | null;
}

export const UNPLACED = -1;
export const NO_HANDLES: Handles = { start: UNPLACED, end: UNPLACED, moving: null };
const STEP = 10;

/** `startMinute` is the minute of the clock at which the shift begins. */
export function makeScale(startMinute: number, length: number): Scale {
  return {
    length,
    firstMark: Math.min((STEP - (startMinute % STEP)) % STEP, length),
    lastMark: Math.max(length - ((startMinute + length) % STEP), 0),
  };
}

export function snap({ length, firstMark, lastMark }: Scale, place: number): number {
  'worklet';
  if (place <= firstMark) return place <= firstMark / 2 ? 0 : firstMark;
  if (place + firstMark >= lastMark) return place < (lastMark + length) / 2 ? lastMark : length;
  return firstMark + Math.round(place / STEP) * STEP;
}

/** The handles once a finger has come down or moved. Carried onto the other one, a handle stays and hands the finger over. */
export function dragHandles(scale: Scale, handles: Handles, finger: number): Handles {
  'worklet';
  const place = Math.min(Math.max(finger, 0), scale.length);
  const { start, end } = handles;
  const isNearStart = start < 0 || place < start || (place < end && place - start < end - place);
  const snapped = snap(scale, place);
  if ((handles.moving ?? (isNearStart ? 'start' : 'end')) === 'start') {
    return { start: snapped, end, moving: end > 0 && snapped >= end ? 'end' : 'start' };
  }
  return { start, end: snapped, moving: start > 0 && snapped <= start ? 'start' : 'end' };
}

/** Where released handles come to rest: on free time and in order. One that is unplaced or finds no free time is missing. */
export function settleHandles(released: Places, stretches: readonly Stretch[]): Partial<Places> {
  const isCrossed = released.end >= 0 && released.start > released.end;
  const [start, end] = isCrossed ? [released.end, released.start] : [released.start, released.end];
  const [aroundStart, aroundEnd] = [findFree(stretches, start), findFree(stretches, end)];
  const closest = findClosestValidTime(start, stretches);
  return {
    start: start < 0 ? undefined : aroundStart ? start : (aroundEnd?.start ?? closest),
    end: end < 0 ? undefined : aroundEnd ? end : (aroundStart?.end ?? closest ?? findClosestValidTime(end, stretches)),
  };
}

/** The free stretch that holds a place, its ends included. */
export const findFree = (stretches: readonly Stretch[], place: number): Stretch | undefined =>
  stretches.find(({ start, end, type }) => type === 'remaining' && start <= place && place <= end);

/** Looks one stretch further to both sides at a time, and takes the nearer edge of the first free ones that it meets. */
export function findClosestValidTime(time: number, stretches: readonly Stretch[]): number | undefined {
  const index = stretches.findIndex(({ start, end }) => start <= time && time <= end);
  for (let distance = 1; distance <= stretches.length; distance++) {
    const [before, after] = [stretches[index - distance], stretches[index + distance]];
    const earlier = before?.type === 'remaining' ? before.end : undefined;
    const later = after?.type === 'remaining' ? after.start : undefined;
    if (earlier !== undefined && later !== undefined) return time - earlier < later - time ? earlier : later;
    if (earlier !== undefined || later !== undefined) return earlier ?? later;
  }
  return undefined;
}

/** For keys and screen readers: the next mark or edge on free time, not past the other handle. Unplaced, the outermost one. */
export function stepHandle(
  scale: Scale,
  stretches: readonly Stretch[],
  places: Places,
  handle: Handle,
  direction: 1 | -1,
): number | undefined {
  const marks = Array.from({ length: scale.length / STEP + 1 }, (_, step) => scale.firstMark + step * STEP);
  const stops = [...marks, ...stretches.flatMap(({ start, end }) => [start, end])]
    .filter((stop) => findFree(stretches, stop))
    .filter((stop) => (handle === 'end' ? stop >= places.start : places.end < 0 || stop <= places.end))
    .sort((a, b) => a - b);
  const place = places[handle];
  if (place < 0) return stops.at(handle === 'start' ? 0 : -1);
  return direction > 0 ? stops.find((stop) => stop > place) : stops.filter((stop) => stop < place).at(-1);
}
