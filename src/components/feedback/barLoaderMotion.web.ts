import { useFade } from '../motion/useFade';
import { useReducedMotion } from '../motion/useReducedMotion';
import { BAR_LOADER_HEIGHT } from '../theme/calendarSizes';

/** The browser moves the light by itself: a script would take the time that what loads needs to be shown. */
export function useBarMotion(loading: boolean) {
  const { drawn, fadeStyle } = useFade(loading, { fadeIn: 500, fadeOut: 800 });
  const isStill = useReducedMotion();
  return { track: [bar, fadeStyle], segment: drawn && !isStill ? light : hidden };
}

const bar = { height: BAR_LOADER_HEIGHT };
const hidden = { opacity: 0 };

/** Slows down on its way, and is longest in the middle. */
const frameAt = (time: number) => {
  const way = 1 - (1 - time) ** 2;
  const fromMiddle = Math.abs(2 * way - 1);
  return {
    opacity: Math.min(1, (1 - fromMiddle) / 0.4),
    transform: [{ translateX: `${(way - 0.5) * 110}%` }, { scaleX: 1 - fromMiddle }],
  };
};

const light = {
  animationName: Object.fromEntries(Array.from({ length: 21 }, (_, step) => [`${5 * step}%`, frameAt(step / 20)])),
  animationDuration: 2000,
  animationTimingFunction: 'linear',
  animationIterationCount: 'infinite',
} as const;
