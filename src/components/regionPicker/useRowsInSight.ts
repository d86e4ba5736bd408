import { startTransition, useCallback, useMemo, useState } from 'react';
import { type SharedValue, useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { Country } from '@/domain/regions/countries';
import { ITEM_HEIGHT, type Wheel } from './wheel';

export interface WheelRow {
  region: Country;
  /** Its place on the wheel. */
  index: number;
}

/** The wheel tells where it is every few rows only. */
const STEP = 4;
/** Drawn ahead, for a wheel that turns quickly. */
const SPARE = 2 * STEP;

/** The rows around the place where the wheel is and the one it goes to: all of them would make it open slowly. */
export function useRowsInSight({ regions, chosen }: Wheel, offset: SharedValue<number>, height: number): WheelRow[] {
  const [step, setStep] = useState<number>();
  // What is in sight is shown first.
  const begin = useCallback((current: number) => startTransition(() => setStep(current)), []);
  useAnimatedReaction(
    () => Math.round(offset.get() / (STEP * ITEM_HEIGHT)),
    (current, previous) => {
      if (current !== previous) scheduleOnRN(previous === null ? begin : setStep, current);
    },
  );
  return useMemo(() => {
    const reach = Math.ceil(height / 2 / ITEM_HEIGHT);
    const goal = chosen ? regions.indexOf(chosen) : 0;
    const isNear = (index: number) =>
      Math.abs(index - goal) <= reach || (step !== undefined && Math.abs(index - step * STEP) <= reach + SPARE);
    return regions.map((region, index) => ({ region, index })).filter(({ index }) => isNear(index));
  }, [regions, chosen, step, height]);
}
