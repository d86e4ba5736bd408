import { readRecord } from '../companies/records';
import { alone, companyStands } from '../days/dayLists';
import { onValueWritten } from '../shared/events';
import { database } from '../shared/firebase';
import { askedOf, renewTotals } from './cache';

type Changes = Record<string, number>;

const ALL = 'all';
const NOTES = 'totals';

/** Notes what has changed for the totals of a company. One run later takes up everything that was noted by then. */
export async function changeTotals(pin: string, days: readonly string[] | typeof ALL): Promise<void> {
  if ((await askedOf(pin).limit(1).get()).empty || !(await companyStands(pin))) return;
  const changes = (days === ALL ? [ALL] : days).map((day) => [day, Date.now()]);
  await alone(pin, NOTES, () => database.ref(`TotalsChanges/${pin}`).update(Object.fromEntries(changes)));
}

const QUIET = 1_500;
const LONGEST_WAIT = 5_000;

/** Waits for the end of a burst: at eight o'clock a whole company clocks in. */
export const totalsChanged = onValueWritten('/TotalsChanges/{pin}', async ({ params: { pin } }) => {
  const read = () => readRecord<Changes>(`TotalsChanges/${pin}`);
  const last = Date.now() + LONGEST_WAIT;
  let changes = await read();
  for (let pause = pauseAfter(changes, last); pause > 0; pause = pauseAfter(changes, last)) {
    await new Promise((resolve) => setTimeout(resolve, pause));
    changes = await read();
  }
  if (!changes) return;
  const days = Object.keys(changes);
  await renewTotals(pin, days.includes(ALL) ? ALL : days);
  await forgetChanges(pin, changes);
});

function pauseAfter(changes: Changes | null, last: number): number {
  return changes ? Math.min(Math.max(...Object.values(changes)) + QUIET, last) - Date.now() : 0;
}

/** What was noted again meanwhile stays for the next run. */
export async function forgetChanges(pin: string, changes: Changes): Promise<void> {
  const forget = ([day, at]: [string, number]) =>
    database
      .ref(`TotalsChanges/${pin}/${day}`)
      .transaction((stored: number | null) => (stored === null || stored === at ? null : undefined));
  await alone(pin, NOTES, () => Promise.all(Object.entries(changes).map(forget)));
}
