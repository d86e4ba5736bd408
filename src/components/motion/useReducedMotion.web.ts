const reducedMotion = window.matchMedia('(prefers-reduced-motion: reduce)').matches;

export const useReducedMotion = (): boolean => reducedMotion;
