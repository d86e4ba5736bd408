import type { ReadDocument } from '../contracts';
import type { Change, Documents } from './documents';
import { publicError } from './errors';
import type { Follower, Patience } from './patience';

type Decision = (read: ReadDocument) => boolean;

/** Keeps decisions of the access rules true while somebody relies on them. */
export interface Access {
  /**
   * Decides now, and again whenever a document changes that the last decision read; `withdrawn` is called when the
   * answer turns to no. Answers null when it is no from the start, else how to stop.
   */
  watch(decide: Decision, withdrawn: () => void, follower: Follower): (() => void) | null;
  update(changes: readonly Change[], patience: Patience): void;
}

interface Guard {
  decide: Decision;
  withdrawn(): void;
  follower: Follower;
  reads: ReadonlySet<string>;
}

export function createAccess(documents: Documents): Access {
  const readers = new Map<string, Set<Guard>>();

  function judge(guard: Guard): boolean {
    const reads = new Set<string>();
    const allowed = guard.decide((path) => {
      reads.add(path);
      return documents.get(path);
    });
    release(guard);
    if (allowed) {
      guard.reads = reads;
      for (const path of reads) readers.set(path, (readers.get(path) ?? new Set()).add(guard));
    }
    return allowed;
  }

  function release(guard: Guard): void {
    for (const path of guard.reads) {
      const guards = readers.get(path);
      guards?.delete(guard);
      if (guards?.size === 0) readers.delete(path);
    }
    guard.reads = new Set();
  }

  /** A fault in a rule takes the right, not the commit that led to the question. */
  function stillAllowed(guard: Guard): boolean {
    try {
      return judge(guard);
    } catch (error) {
      publicError(error);
      release(guard);
      return false;
    }
  }

  return {
    watch(decide, withdrawn, follower) {
      const guard: Guard = { decide, withdrawn, follower, reads: new Set() };
      return judge(guard) ? () => release(guard) : null;
    },
    update(changes, patience) {
      const affected = new Set(changes.flatMap(({ path }) => [...(readers.get(path) ?? [])]));
      for (const guard of affected) {
        // That of a stream that was cut off meanwhile reads nothing any more.
        if (guard.reads.size === 0) continue;
        patience([guard.follower], () => {
          if (!stillAllowed(guard)) guard.withdrawn();
        });
      }
    },
  };
}
