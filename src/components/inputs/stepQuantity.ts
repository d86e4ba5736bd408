export interface QuantityLimits {
  min?: number;
  max?: number;
  /** Without it no step leads below 1. */
  allowNegative?: boolean;
}

/** The value after a step of 1 or -1. */
export function stepQuantity(value: number, step: 1 | -1, { min, max, allowNegative }: QuantityLimits): number {
  const next = value + step;
  if (min !== undefined && step < 0 && next < min) return min;
  if (max !== undefined && step > 0 && next > max) return max;
  return allowNegative ? next : Math.max(1, next);
}
