import type { Caller } from '../contracts';
import type { Database, Wish } from './database';
import { isWithin, type Path } from './paths';
import { Refusal } from './refusal';

/** What a client has asked to be written once its connection is gone. */
export interface Farewells {
  add(wishes: readonly Wish[], caller: Caller, isWithdrawn: () => boolean): void;
  /** Takes back what was asked for at this path and below it. */
  cancel(top: Path): void;
  run(): void;
}

interface Farewell {
  wishes: readonly Wish[];
  /** Whoever asked: the sign-in may have expired by the time the connection breaks. */
  caller: Caller;
  /** Whether that sign-in was ended, as by a new password. */
  isWithdrawn(): boolean;
}

const MOST_KEPT = 16 * 1024;

export function createFarewells(database: Database): Farewells {
  let farewells: Farewell[] = [];

  function cancel(top: Path): void {
    farewells = farewells
      .map((farewell) => ({ ...farewell, wishes: farewell.wishes.filter(([path]) => !isWithin(path, top)) }))
      .filter(({ wishes }) => wishes.length > 0);
  }

  return {
    cancel,
    add(wishes, caller, isWithdrawn) {
      const kept = [...farewells.flatMap((farewell) => farewell.wishes), ...wishes];
      if (JSON.stringify(kept).length > MOST_KEPT) throw new Refusal('too_big', 'Too much is left to be written.');
      database.check(wishes, caller);
      for (const [path] of wishes) cancel(path);
      farewells.push({ wishes, caller, isWithdrawn });
    },
    run() {
      const due = farewells;
      farewells = [];
      for (const { wishes, caller, isWithdrawn } of due) {
        if (isWithdrawn()) continue;
        database.write(wishes, caller).catch((error: unknown) => {
          // Nobody is left to be told of a right that was lost in the meantime.
          if (!(error instanceof Refusal)) console.error(error);
        });
      }
    },
  };
}
