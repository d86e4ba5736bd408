import { measureWork } from '../callers/work';

/** Somebody who follows queries and documents. */
export interface Follower {
  /** All that an account follows counts together. */
  account: string;
  /** Ends the stream: its client opens a new one, and gets what it has missed when it is its turn. */
  cutOff(): void;
}

/** Does work for some followers, but not for those who have taken too much of it: they are cut off. */
export type Patience = (followers: readonly Follower[], work: () => void) => void;

/** In milliseconds of work. The phones of a company take less than one each. */
const MOST = { forOne: 50, forAll: 150 };
/** What one may have taken who goes on after the latter. */
const LITTLE = 5;

/** For one commit. Everybody waits until its followers are told, and a free account may have thousands of queries. */
export function createPatience(): Patience {
  const taken = new Map<string, number>();
  let total = 0;
  return (followers, work) => {
    const most = total > MOST.forAll ? LITTLE : MOST.forOne;
    const patient = followers.filter(({ account }) => (taken.get(account) ?? 0) <= most);
    if (patient.length < followers.length)
      for (const follower of followers) if (!patient.includes(follower)) follower.cutOff();
    if (patient.length === 0) return;
    const worked = measureWork();
    work();
    const time = worked();
    total += time;
    for (const { account } of patient) taken.set(account, (taken.get(account) ?? 0) + time / patient.length);
  };
}
