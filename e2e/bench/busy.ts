/**
 * An admin's planner on a slow device, while a member's record changes on and on. `npx tsx e2e/bench/busy.ts`
 */
import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { toDay } from '@/domain/dates/dates';
import { fillCompany } from '../../backend/bench/largeCompany';
import { openSocket, post } from '../../backend/embeddedFirebase/testing/wire';
import { members, OWNER, PASSWORD } from '../../backend/seed/people';
import { press } from '../demo';
import { plannerRow } from '../steps';
import { report, reportAll, REST } from './report';
import { COMPANY, withSystem } from './setUp';

const AISHA = 'demo-aisha';
/** How many times slower than this machine. */
const SLOWNESS = 4;

/** Changes the member's own colour so many times a second, until it is told to stop. */
async function recolour(url: string, rate: number): Promise<() => Promise<number>> {
  const port = Number(new URL(url).port);
  const sign = '/identitytoolkit.googleapis.com/v1/accounts:signInWithPassword';
  const answer = await post(port, sign, JSON.stringify({ email: 'aisha@northside.test', password: PASSWORD }));
  const { localId: uid, idToken: token } = await answer.json();
  // Writes over a connection of her own, signed in as the member, so the admin's page receives the
  // changes from outside.
  const { ask, socket } = await openSocket(port, { uid, token, email: '' });
  let isOver = false;
  let count = 0;
  const run = (async () => {
    for (const start = Date.now(); !isOver; count++) {
      // Counting up gives a new colour each time, so that every write is a real change: count 255
      // becomes `#0000ff`, 256 becomes `#000100`.
      const color = `#${(count % 0xffffff).toString(16).padStart(6, '0')}`;
      const status = await ask('p', { p: `CompaniesUsers/${OWNER.uid}/${AISHA}/color`, d: color });
      if (status !== 'ok') throw new Error(status);
      // Waits for a moment counted from the start, not from the last answer, so slow answers do
      // not lower the rate. At 5 a second the third change (count 2) waits until 600 ms after the
      // start; if that has passed, the next follows at once.
      await pause(Math.max(0, start + ((count + 1) * 1000) / rate - Date.now()));
    }
  })();
  // The change under way is finished before the socket closes, so no answer is left hanging.
  return async () => {
    isOver = true;
    await run;
    socket.close();
    return count;
  };
}

async function measurePresses(page: Page, name: string): Promise<void> {
  const session = await page.context().newCDPSession(page);
  // With thread ticks the task time counts what the processor did for the page, not the time that
  // passed. The metric is in seconds, hence the factor 1000 below.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * (metrics.find((metric) => metric.name === 'TaskDuration')?.value ?? 0);
  };
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS });
  const times: number[] = [];
  const [start, before] = [Date.now(), await workSoFar()];
  for (let round = 0; round < 5; round++) {
    const begin = Date.now();
    await page.getByRole('tab', { name: 'Employees' }).click();
    await page.getByRole('button', { name: 'Pay Day' }).waitFor();
    await page.getByRole('tab', { name: 'Planner' }).click();
    await plannerRow(page, 'Person 0').waitFor();
    times.push(Date.now() - begin);
    await page.waitForTimeout(REST);
  }
  reportAll(`${name}: two presses`, times);
  // The share covers the whole run, rests included: 1,500 ms of work in 5,000 ms gives 30 %.
  // Changes arriving during the rests therefore count too.
  report(`${name}: the page works`, `${Math.round((100 * ((await workSoFar()) - before)) / (Date.now() - start))} %`);
}

async function main(): Promise<void> {
  const member = members.find(({ employee }) => employee.id === AISHA)?.employee;
  // The member has to be in the large company, since it is her record that `recolour` writes to.
  const record = { [`CompaniesUsers/${OWNER.uid}/${AISHA}`]: member };
  const fill = (folder: string) => fillCompany(folder, COMPANY, toDay(), record, 5);
  await withSystem(fill, async (enter) => {
    const page = await enter('olivia');
    await page.goto('/planner');
    await press(page, /^Timesheets/);
    await plannerRow(page, 'Person 0').waitFor();
    // Gives the first load time to settle, so that its work does not end up in the first
    // measurement.
    await page.waitForTimeout(8 * REST);
    // Rate 0 starts no writer and serves as the baseline for the other two.
    for (const rate of [0, 5, 33]) {
      const stop = rate ? await recolour(page.url(), rate) : async () => 0;
      await measurePresses(page, `${rate} changes a second`);
      report('changes', String(await stop()));
    }
  });
}

void main();
