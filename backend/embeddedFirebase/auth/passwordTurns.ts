import { lineOf } from '@/domain/platform/networks';

export interface Asker {
  /** The caller's network address; nothing for this machine itself. */
  address?: string;
  account?: string;
}

interface Job extends Required<Asker> {
  line: string;
  run(): Promise<void>;
}

type Rank = [number, number, number];

/** Milliseconds after which a turn is forgotten. */
const MEMORY = 60_000;

/**
 * Runs heavy work one after another. Next comes whose line and account had their last turns the longest ago: neither one account
 * in many networks nor many accounts on one line keep others waiting.
 *
 * Work that answers false was a wrong password, which anybody can try. It takes no turn from whose account it is; but accounts
 * that are tried like this, from however many lines, get no two turns in a row while others wait.
 */
export function createPasswordTurns(): <Result>(asker: Asker, work: () => Promise<Result>) => Promise<Result> {
  const waiting = new Set<Job>();
  /** When each line, address and account had its last turn, the earliest first. */
  const served = new Map<string, number>();
  let [isBusy, wasTried] = [false, false];

  const lastOf = (name: string) => served.get(name) ?? 0;
  const isTried = ({ account }: Job) => served.has(triesOf(account));

  function note(names: string[]): void {
    const now = performance.now();
    for (const name of names.filter(Boolean)) {
      served.delete(name);
      served.set(name, now);
    }
    for (const [name, time] of served) {
      if (time > now - MEMORY) break;
      served.delete(name);
    }
  }

  /** The lowest comes first. */
  const rankOf = (job: Job): Rank => [
    Number(wasTried && isTried(job)),
    Math.max(lastOf(job.line), lastOf(job.account)),
    lastOf(job.address),
  ];

  function takeNext(): Job | undefined {
    let next: { job: Job; rank: Rank } | undefined;
    for (const job of waiting) {
      const rank = rankOf(job);
      if (!next || compare(rank, next.rank) < 0) next = { job, rank };
    }
    if (!next) return undefined;
    waiting.delete(next.job);
    wasTried = isTried(next.job);
    return next.job;
  }

  async function proceed(): Promise<void> {
    if (isBusy) return;
    isBusy = true;
    for (let job = takeNext(); job; job = takeNext()) await job.run();
    isBusy = false;
  }

  return ({ address = '', account = '' }, work) =>
    new Promise((resolve, reject) => {
      const line = lineOf(address);
      const run = async () => {
        try {
          const result = await work();
          note([line, address, result === false ? triesOf(account) : account]);
          resolve(result);
        } catch (error) {
          reject(error);
        }
      };
      waiting.add({ address, line, account, run });
      void proceed();
    });
}

const compare = (one: Rank, other: Rank) => one[0] - other[0] || one[1] - other[1] || one[2] - other[2];

const triesOf = (account: string) => `tries of ${account}`;
