/** What a slice hands to the device, and how the slice comes back from it. */
export interface SliceTransform<State, Saved> {
  save(state: State): Saved;
  load(saved: Saved): State;
}

/** Stores the named fields only; the others start from the initial state. */
export function storeFields<State extends object, Field extends keyof State>(
  initialState: State,
  fields: readonly Field[],
): SliceTransform<State, Partial<Pick<State, Field>>> {
  return {
    save(state) {
      const saved: Partial<Pick<State, Field>> = {};
      for (const field of fields) saved[field] = state[field];
      return saved;
    },
    load: (saved) => ({ ...initialState, ...saved }),
  };
}
