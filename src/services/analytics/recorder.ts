import type { Reports } from './reports';
import { senders } from './senders';

type Collected = [kind: keyof Reports, ...values: unknown[]];

let collected: Collected[] | undefined;

/** The one way out for analytics, attribution and crash reports. It never fails: nobody is to notice a lost report. */
export async function record<Kind extends keyof Reports>(kind: Kind, ...values: Reports[Kind]): Promise<void> {
  if (collected) {
    collected.push([kind, ...values]);
    return;
  }
  try {
    await senders[kind](...values);
  } catch {
    // Lost.
  }
}

/** For tests: from now on reports land in the returned list instead of leaving. */
export function collectReports(): readonly Collected[] {
  collected = [];
  return collected;
}
