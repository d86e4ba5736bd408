/**
 * A list of 2,000 jobs, and a job with 7,500 work days, in Chromium. `npx tsx e2e/bench/jobs.ts`
 */
import type { Page } from 'playwright-core';
import { toDay } from '@/domain/dates/dates';
import { fillCompany, JOBS } from '../../backend/bench/largeCompany';
import { OWNER } from '../../backend/seed/people';
import { reportAll, reportLongTasks, REST } from './report';
import { COMPANY, withSystem } from './setUp';

const firstJob = (page: Page) => page.getByText('Site 0', { exact: true });

async function measureList(page: Page): Promise<void> {
  await page.goto('/jobs');
  // Waits for the list and leaves the mouse over it, where the wheel events below have to land.
  await firstJob(page).hover();
  await page.getByLabel('Search').focus();
  await reportLongTasks('typing a search and taking it back', page, async () => {
    // Seven characters and seven backspaces: the search ends empty, so the scrolling that follows
    // has the whole list again.
    for (const key of [...'site 19', ...Array<string>(7).fill('Backspace')]) {
      await page.keyboard.press(key);
      await page.waitForTimeout(200);
    }
  });
  await reportLongTasks('scrolling 12,000 px', page, async () => {
    for (let step = 0; step < 120; step++) {
      await page.mouse.wheel(0, 100);
      await page.waitForTimeout(16);
    }
  });
}

async function measureDashboard(page: Page): Promise<void> {
  const timeUntil = (text: string) =>
    page.evaluate(async (wanted) => {
      const { probe } = window;
      return (await probe.painted(() => document.body.textContent.includes(wanted))) - probe.pressedAt;
    }, text);
  const [cards, totals]: [number[], number[]] = [[], []];
  for (let run = 0; run < 3; run++) {
    await page.goto('/jobs');
    await firstJob(page).waitFor();
    await page.waitForTimeout(3 * REST);
    // Both watchers are sent to the page before the click, so neither can miss its text. They
    // measure from the same press, which makes the two times comparable.
    const [shown, counted] = await Promise.all([
      timeUntil('Labor Hours'),
      timeUntil('60,000h'),
      firstJob(page).click(),
    ]);
    cards.push(shown);
    // The awaited total is a fixed text: 7,500 work days of 8 hours make 60,000. If the size of
    // the filled company changes, it has to change too, or the watcher never finds it.
    totals.push(counted);
  }
  reportAll('from pressing a job to its dashboard', cards);
  reportAll('and to its totals', totals);
}

async function main(): Promise<void> {
  const jobs = Array.from({ length: 2000 }, (_, index) => {
    // The first jobs take the ids in `JOBS`, which the company's filling uses as well; the rest
    // get made-up ids and serve to lengthen the list. "Site 0", the job that is opened, is
    // therefore one of the former.
    const id = JOBS[index] ?? `site${index}`;
    return [`Jobs/${OWNER.uid}/${id}`, { id, name: `Site ${index}`, description: 'New roof and gutters' }];
  });
  const fill = (folder: string) => fillCompany(folder, COMPANY, toDay(), Object.fromEntries(jobs));
  await withSystem(fill, async (enter) => {
    const page = await enter('olivia');
    await measureList(page);
    await measureDashboard(page);
  });
}

void main();
