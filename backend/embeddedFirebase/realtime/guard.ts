import { createBacklog } from '../callers/turns';
import type { Caller, DatabaseQuery, DatabaseRules, Json } from '../contracts';
import { companyIn, formatPath, type Path } from './paths';
import { createPathMap } from './pathMap';

/** A listener as the access rules see it. */
export interface Guarded {
  readonly path: Path;
  readonly query: DatabaseQuery | undefined;
  caller(): Caller;
  /** Called when the listener lost its right. */
  revoke(): void;
}

export interface Guard {
  /** Asks the rules, and from then on watches over an admitted listener. */
  admit(listener: Guarded): boolean;
  release(listener: Guarded): void;
  /** To be told of every write. */
  changed(paths: readonly Path[]): void;
  stop(): void;
}

/** Bursts of changes are gathered, so that a busy path costs no more than ten judgements a second. */
const PAUSE = 100;

/**
 * A listener may be refused later on: somebody leaves the company, a room is closed. To notice it cheaply, every place
 * that the rules looked at while they decided is noted. A write finds the decisions that rest on what it touches, and
 * shortly afterwards those alone are made again.
 */
export function createGuard(rules: DatabaseRules, stored: (path: Path) => Json): Guard {
  const watched = createPathMap<Set<Guarded>>();
  const grounds = new Map<Guarded, readonly Path[]>();
  const doubtful = new Set<Guarded>();
  /** One change can concern everything that somebody listens to, and each decision takes its time. */
  const late = createBacklog<Guarded>((listener) => {
    if (!admit(listener)) listener.revoke();
  });
  let timer: NodeJS.Timeout | undefined;

  function admit(listener: Guarded): boolean {
    release(listener);
    const seen = new Map<string, Path>();
    const read = (path: Path) => {
      seen.set(formatPath(path), path);
      return stored(path);
    };
    if (!rules.read(listener.path, listener.caller(), listener.query, read)) return false;
    grounds.set(listener, [...seen.values()]);
    for (const path of seen.values()) watched.getOrCreate(path, () => new Set()).add(listener);
    return true;
  }

  function release(listener: Guarded): void {
    doubtful.delete(listener);
    late.delete(companyIn(listener.path), listener);
    for (const path of grounds.get(listener) ?? []) {
      const here = watched.get(path);
      here?.delete(listener);
      if (here?.size === 0) watched.delete(path);
    }
    grounds.delete(listener);
  }

  function judgeAgain(): void {
    timer = undefined;
    for (const listener of doubtful) late.add(companyIn(listener.path), listener);
    doubtful.clear();
  }

  return {
    admit,
    release,
    changed(paths) {
      for (const path of paths) {
        for (const listeners of watched.touching(path)) for (const listener of listeners) doubtful.add(listener);
      }
      if (doubtful.size > 0) timer ??= setTimeout(judgeAgain, PAUSE);
    },
    stop: () => clearTimeout(timer),
  };
}
