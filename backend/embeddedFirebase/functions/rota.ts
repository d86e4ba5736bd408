/** Hands out what is ready group by group, so that a busy group neither takes all places nor keeps the others waiting. */
export interface Rota {
  add(group: string, key: string): void;
  /** The next whose group has a place left; `done` gives the place back. */
  take(): { key: string; done(): void } | undefined;
}

export function createRota(placesOf: (group: string) => number): Rota {
  const ready = new Map<string, string[]>();
  const taken = new Map<string, number>();

  function count(group: string, change: number): void {
    const places = (taken.get(group) ?? 0) + change;
    if (places > 0) taken.set(group, places);
    else taken.delete(group);
  }

  return {
    add(group, key) {
      const keys = ready.get(group);
      if (keys) keys.push(key);
      else ready.set(group, [key]);
    },
    take() {
      for (const [group, keys] of ready) {
        const key = (taken.get(group) ?? 0) < placesOf(group) ? keys.shift() : undefined;
        if (key === undefined) continue;
        ready.delete(group);
        if (keys.length > 0) ready.set(group, keys);
        count(group, 1);
        return { key, done: () => count(group, -1) };
      }
      return undefined;
    },
  };
}
