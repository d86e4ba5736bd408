/**
 * Hands out places group by group, and within a group member by member, so that a busy one neither takes all of them nor keeps the
 * others waiting.
 */
export interface Rota<Item> {
  add(group: string, item: Item, member?: string): void;
  /** The next whose group may have a place; `done` gives the place back. */
  take(): { item: Item; done(): void } | undefined;
}

/** `mayTake` decides by the places that the group has already, and all groups together. */
export function createRota<Item>(mayTake: (group: string, own: number, all: number) => boolean): Rota<Item> {
  const ready = new Map<string, Row<Item>>();
  const taken = new Map<string, number>();
  let all = 0;

  function count(group: string, change: number): void {
    const places = (taken.get(group) ?? 0) + change;
    if (places > 0) taken.set(group, places);
    else taken.delete(group);
    all += change;
  }

  return {
    add(group, item, member = '') {
      const members = ready.get(group) ?? new Map<string, Item[]>();
      const items = members.get(member);
      if (items) items.push(item);
      else members.set(member, [item]);
      ready.set(group, members);
    },
    take() {
      for (const [group, members] of ready) {
        const item = mayTake(group, taken.get(group) ?? 0, all) ? takeNext(members) : undefined;
        if (item === undefined) continue;
        ready.delete(group);
        if (members.size > 0) ready.set(group, members);
        count(group, 1);
        return { item, done: () => count(group, -1) };
      }
      return undefined;
    },
  };
}

/** What waits, by member: the next one's turn comes first. */
type Row<Item> = Map<string, Item[]>;

function takeNext<Item>(members: Row<Item>): Item | undefined {
  for (const [member, items] of members) {
    const item = items.shift();
    members.delete(member);
    if (items.length > 0) members.set(member, items);
    return item;
  }
  return undefined;
}

/** Runs heavy work so many at once, and of each caller one after another. Whoever asks little does not wait for the others. */
export function createPlaces(places: number): <Result>(caller: string, work: () => Promise<Result>) => Promise<Result> {
  const rota = createRota<() => Promise<void>>((_caller, own, all) => own === 0 && all < places);

  function proceed(): void {
    for (let next = rota.take(); next; next = rota.take()) {
      const { item: run, done } = next;
      void run().finally(() => {
        done();
        proceed();
      });
    }
  }

  return (caller, work) =>
    new Promise((resolve, reject) => {
      rota.add(caller, async () => {
        try {
          resolve(await work());
        } catch (error) {
          reject(error);
        }
      });
      proceed();
    });
}
