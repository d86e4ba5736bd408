export interface Point {
  x: number;
  y: number;
}

const ROUND_STEPS = [1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10];
const GAPS = 4;

/** Five round values from zero, the highest not below the given one. */
export function findLevels(max: number): number[] {
  const least = max > 0 ? Math.max(max / GAPS, 0.1) : 1;
  const magnitude = 10 ** Math.floor(Math.log10(least));
  const step = magnitude * (ROUND_STEPS.find((round) => round * magnitude >= least) ?? 10);
  return Array.from({ length: GAPS + 1 }, (_, level) => level * step);
}

/** A smooth path through evenly spaced points that never swings beyond them: hours do not dip below zero. */
export function smoothPath(points: readonly Point[]): string {
  const rise = (index: number) => {
    const [from, to] = [points[index], points[index + 1]];
    return from && to ? to.y - from.y : undefined;
  };
  // The harmonic mean of the slopes on both sides, and level where the line turns.
  const slope = (index: number) => {
    const before = rise(index - 1) ?? rise(index) ?? 0;
    const after = rise(index) ?? before;
    return before * after > 0 ? (2 * before * after) / (before + after) : 0;
  };
  return points
    .map(({ x, y }, index) => {
      const from = points[index - 1];
      if (!from) return `M${x} ${y}`;
      const third = (x - from.x) / 3;
      return `C${from.x + third} ${from.y + slope(index - 1) / 3} ${x - third} ${y - slope(index) / 3} ${x} ${y}`;
    })
    .join('');
}
