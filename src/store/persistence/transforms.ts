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
