/**
 * The pay day of a company of 200 people at the end of a month, in Chromium. `npx tsx e2e/bench/payDay.ts`
 */
import type { Page } from 'playwright-core';
import { endOfMonth, toDay } from '@/domain/dates/dates';
import { fillCompany } from '../../backend/bench/largeCompany';
import { press } from '../demo';
import { report, reportAll, REST } from './report';
import { COMPANY, withSystem } from './setUp';

interface Row {
  isPaid: boolean;
  getPaidRange: unknown;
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
    const before = await page.evaluateHandle(() => window.probe.propsWith<Row>('getPaidRange'));
    const shown = page.evaluate(async (count) => {
      const { probe } = window;
      const at = await probe.painted(
        () => probe.propsWith<Row>('getPaidRange').filter((row) => row.isPaid).length === count,
      );
      return at - probe.pressedAt;
    }, paid);
    await page.getByRole('button', { name: 'Mark Paid' }).first().click();
    times.push(await shown);
    await page.waitForTimeout(REST);
    renders.push(
      await before.evaluate((rows) => {
        const now = window.probe.propsWith<Row>('getPaidRange');
        return rows.filter((row) => !now.includes(row)).length;
      }),
    );
  }
  reportAll('from marking a person to the mark', times);
  report('rows rendered for each', renders.join(', '));
}

async function main(): Promise<void> {
  const fill = (folder: string) => fillCompany(folder, { ...COMPANY, cutOffs: ['LAST_DAY'] }, endOfMonth(toDay()));
  await withSystem(fill, async (enter) => {
    const page = await enter('olivia');
    await measureOpening(page);
    await measureMarking(page);
  });
}

void main();
