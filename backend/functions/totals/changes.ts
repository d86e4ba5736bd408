import { readRecord } from '../companies/records';
import { companyStands } from '../days/dayLists';
import { onValueWritten } from '../shared/events';
import { database } from '../shared/firebase';
import { askedOf, renewTotals } from './cache';

type Changes = Record<string, number>;

const ALL = 'all';

/** Notes what has changed for the totals of a company. One run later takes up everything that was noted by then. */
export async function changeTotals(pin: string, days: readonly string[] | typeof ALL): Promise<void> {
  if ((await askedOf(pin).limit(1).get()).empty || !(await companyStands(pin))) return;
  const changes = (days === ALL ? [ALL] : days).map((day) => [day, Date.now()]);
  await database.ref(`TotalsChanges/${pin}`).update(Object.fromEntries(changes));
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
  await Promise.all(Object.entries(changes).map(([day, at]) => forget(`TotalsChanges/${pin}/${day}`, at)));
});

function pauseAfter(changes: Changes | null, last: number): number {
  return changes ? Math.min(Math.max(...Object.values(changes)) + QUIET, last) - Date.now() : 0;
}

/** What was noted again meanwhile stays for the next run. */
async function forget(path: string, at: number): Promise<void> {
  await database
    .ref(path)
    .transaction((stored: number | null) => (stored === null || stored === at ? null : undefined));
}
