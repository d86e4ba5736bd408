import { daysBetween } from '@/domain/dates/dates';

/** What a slice hands to the device, and how the slice comes back from it. */
export interface SliceTransform<State> {
  save(state: State): Partial<State>;
  load(saved: Partial<State>): State;
}

/** Stores the named fields only; the others start from the initial state. */
export function storeFields<State extends object>(
  initialState: State,
  fields: readonly (keyof State)[],
): SliceTransform<State> {
  return {
    save(state) {
      const saved: Partial<State> = {};
      for (const field of fields) saved[field] = state[field];
      return saved;
    },
    load: (saved) => ({ ...initialState, ...saved }),
  };
}

/** Days on either side of today whose records stay on the device: one of a large company's days weighs tens of kilobytes. */
export const STORED_DAYS = 31;

export const isNear = (today: string, day: string): boolean => Math.abs(daysBetween(today, day)) <= STORED_DAYS;
