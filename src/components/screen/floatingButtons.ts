export interface ScrollTurn {
  direction?: 'up' | 'down';
  /** The offset at which the list last turned. */
  anchor: number;
}

/** Keeps the place where the list last turned. "up" is on the way to its end. */
export function followScroll(turn: ScrollTurn, offset: number, previous: number | null): ScrollTurn {
  'worklet';
  if (!offset || !previous || offset === previous) return turn;
  const direction = offset > previous ? 'up' : 'down';
  return direction === turn.direction ? turn : { direction, anchor: offset };
}

/** What the list may scroll towards its end before the buttons go. */
const HIDE_DISTANCE = 30;

interface Surroundings {
  /** Of the list; none without one. */
  offset?: number;
  anchor: number;
  /** How far the calendar stands open beyond its closed height. */
  calendarPosition?: number;
  calendarMinHeight: number;
}

export function showsButtons({ offset, anchor, calendarPosition = 0, calendarMinHeight }: Surroundings): boolean {
  'worklet';
  if (calendarPosition > calendarMinHeight) return false;
  if (!offset || offset < 0) return true;
  return offset - anchor <= HIDE_DISTANCE;
}

interface OptionPlace {
  opacity: number;
  translateY: number;
}

/** Where an option stands at a moment of the expansion, from 0 to 1; `step` is the way from one to the next. */
export function optionPlace(expansion: number, index: number, step: number): OptionPlace {
  'worklet';
  return { opacity: Math.max(0, (expansion - 0.2) / 0.8), translateY: -expansion * step * (index + 1) };
}
