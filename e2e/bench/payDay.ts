/**
 * The pay day of a company of 200 people at the end of a month, in Chromium. `npx tsx e2e/bench/payDay.ts`
 */
import type { Page } from 'playwright-core';
import { endOfMonth, toDay } from '@/domain/dates/dates';
import { fillCompany } from '../../backend/bench/largeCompany';
import { OWNER } from '../../backend/seed/people';
import { openBrowser } from '../browser';
import { DESKTOP, press, signIn } from '../demo';
import { startSystem } from '../system';
import { PROBE } from './probe';
import { report, reportAll, REST } from './report';

interface Row {
  isPaid: boolean;
  isMarking: boolean;
}

async function measureOpening(page: Page): Promise<void> {
  const [times, work]: [number[], number[]] = [[], []];
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0);
  };
  for (let run = 0; run < 5; run++) {
    await page.goto('/employees');
    await page.getByText('Person 0', { exact: true }).waitFor();
    // By then the other screens have been fetched.
    await page.waitForTimeout(8 * REST);
    const before = await workSoFar();
    const shown = page.evaluate(async () => {
      const { probe } = window;
      return (await probe.painted(() => document.querySelector('[aria-label="Mark Paid"]') !== null)) - probe.pressedAt;
    });
    await press(page, 'Pay Day');
    times.push(await shown);
    work.push((await workSoFar()) - before);
  }
  reportAll('from pressing Pay Day to its rows', times);
  reportAll("the page's processor time meanwhile", work);
}

async function measureMarking(page: Page): Promise<void> {
  const [times, renders]: [number[], number[]] = [[], []];
  for (let paid = 1; paid <= 5; paid++) {
    await page.waitForTimeout(3 * REST);
    const before = await page.evaluateHandle(() => window.probe.propsWith<Row>('isMarking'));
    const shown = page.evaluate(async (count) => {
      const { probe } = window;
      const at = await probe.painted(
        () => probe.propsWith<Row>('isMarking').filter((row) => row.isPaid && !row.isMarking).length === count,
      );
      return at - probe.pressedAt;
    }, paid);
    await page.getByRole('button', { name: 'Mark Paid' }).first().click();
    times.push(await shown);
    await page.waitForTimeout(REST);
    renders.push(
      await before.evaluate((rows) => {
        const now = window.probe.propsWith<Row>('isMarking');
        return rows.filter((row) => !now.includes(row)).length;
      }),
    );
  }
  reportAll('from marking a person to the mark', times);
  report('rows rendered for each', renders.join(', '));
}

async function main(): Promise<void> {
  const company = { pin: OWNER.uid, owner: OWNER.uid, name: 'Northside Roofing', displayName: OWNER.name };
  const fill = (folder: string) => fillCompany(folder, { ...company, cutOffs: ['LAST_DAY'] }, endOfMonth(toDay()));
  const [system, browser] = await Promise.all([startSystem({ demo: true, fill }), openBrowser()]);
  try {
    const page = await browser.newPage({ viewport: DESKTOP, baseURL: system.url });
    page.setDefaultTimeout(60_000);
    await page.addInitScript(PROBE);
    await signIn(page, 'olivia');
    await measureOpening(page);
    await measureMarking(page);
  } finally {
    await browser.close();
    await system.stop();
  }
}

void main();
