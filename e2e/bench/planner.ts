/**
 * The planner of a company of 200 people with 150,000 work days, in Chromium. `npx tsx e2e/bench/planner.ts`
 */
import type { Page } from 'playwright-core';
import { addDays, dayjs, toDay, weekdayOf } from '@/domain/dates/dates';
import { fillCompany } from '../../backend/bench/largeCompany';
import { OWNER } from '../../backend/seed/people';
import { DESKTOP, PHONE, press } from '../demo';
import { plannerRow } from '../steps';
import { report, reportAll, reportLongTasks, REST } from './report';
import { COMPANY, withSystem } from './setUp';

const TODAY = toDay();

async function showTimesheets(page: Page, day: string): Promise<void> {
  await page.goto(`/planner?date=${day}`);
  await press(page, /^Timesheets/);
  await plannerRow(page, 'Person 0').waitFor();
}

const pressInEditor = (page: Page, name: string) =>
  page.getByRole('dialog').getByRole('button', { name }).and(page.locator(':not([aria-busy=true])')).click();

const stepBack = (page: Page) => page.getByRole('group', { name: 'Date' }).getByRole('button').first().click();

/** Only days that the page has not loaded yet: neither beside the first one nor before it in its week. */
async function measureDays(page: Page, layout: string): Promise<void> {
  const times: number[] = [];
  for (let week = 2; week < 8; week++) {
    const monday = addDays(TODAY, 1 - weekdayOf(TODAY) - 7 * week);
    await showTimesheets(page, monday);
    await page.waitForTimeout(3 * REST);
    const day = addDays(monday, 2 + (week % 3));
    const cell = page.getByRole('button', { name: new RegExp(dayjs(day).format('MMMM D,')) });
    if (!(await cell.isVisible())) continue;
    const shown = page.evaluate(async (wanted) => {
      const { probe } = window;
      const at = await probe.painted(() => [...probe.rows().values()].some((row) => row.workDay.queryDate === wanted));
      return at - probe.pressedAt;
    }, day);
    await cell.click();
    times.push(await shown);
  }
  reportAll(`${layout}: from pressing a day to its rows`, times);
}

async function measureScrolling(page: Page, layout: string): Promise<void> {
  await showTimesheets(page, TODAY);
  await plannerRow(page, 'Person 0').hover();
  await reportLongTasks(`${layout}: scrolling 12,000 px`, page, async () => {
    for (let step = 0; step < 120; step++) {
      await page.mouse.wheel(0, 100);
      await page.waitForTimeout(16);
    }
  });
}

async function measureSwiping(page: Page): Promise<void> {
  await showTimesheets(page, TODAY);
  await reportLongTasks('phone: ten swipes', page, async () => {
    for (let swipe = 0; swipe < 10; swipe++) {
      await page.mouse.move(40, 600);
      await page.mouse.down();
      await page.mouse.move(340, 600, { steps: 10 });
      await page.mouse.up();
      await page.waitForTimeout(REST);
    }
  });
  await page.getByText(dayjs(addDays(TODAY, -10)).format('dddd')).waitFor();
}

async function measureClockIns(admin: Page, member: Page): Promise<void> {
  await showTimesheets(admin, TODAY);
  const [times, renders]: [number[], number[]] = [[], []];
  for (let shift = 0; shift < 7; shift++) {
    await press(member, 'Add Timesheet');
    await admin.waitForTimeout(3 * REST);
    const shown = admin.evaluate(async () => {
      const { probe } = window;
      const before = probe.rows();
      const at = await probe.painted(() => [...probe.rows().values()].some((row) => row.workDay.startDate));
      return { at, rendered: [...probe.rows()].filter(([id, row]) => row !== before.get(id)).length };
    });
    await pressInEditor(member, 'Clock In');
    const { at, rendered } = await shown;
    times.push(at - (await member.evaluate(() => window.probe.pressedAt)));
    renders.push(rendered);
    await member.getByRole('dialog').waitFor({ state: 'detached' });
    await press(member, 'Clock Out');
    await pressInEditor(member, 'Clock Out');
    await member.getByRole('dialog').waitFor({ state: 'detached' });
  }
  reportAll("from a clock-in to its row in the admin's browser", times);
  report('rows rendered for each', renders.join(', '));
}

/** From a Wednesday to a Wednesday, after as many days as the store keeps. */
async function measureLeaks(page: Page): Promise<void> {
  await showTimesheets(page, addDays(TODAY, -4 - weekdayOf(TODAY)));
  const session = await page.context().newCDPSession(page);
  const walk = async (days: number) => {
    for (let day = 0; day < days; day++) {
      await stepBack(page);
      await page.waitForTimeout(200);
    }
    await page.waitForTimeout(4 * REST);
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return `${await page.evaluate(() => window.probe.listeners)} listeners and ${Math.round(usedSize / 1e6)} MB`;
  };
  report('105 day changes', `${await walk(28)} before, ${await walk(105)} after`);
}

async function main(): Promise<void> {
  const member = { [`CompaniesUsers/${OWNER.uid}/demo-aisha`]: { id: 'demo-aisha', name: 'Aisha Karim' } };
  const fill = (folder: string) => fillCompany(folder, { ...COMPANY, timeFormatOption: 'DETAIL' }, TODAY, member);
  await withSystem(fill, async (enter) => {
    const admin = await enter('olivia');
    await measureDays(admin, 'desktop');
    await measureScrolling(admin, 'desktop');
    await measureLeaks(admin);
    await admin.setViewportSize(PHONE);
    await measureDays(admin, 'phone');
    await measureScrolling(admin, 'phone');
    await measureSwiping(admin);
    await admin.setViewportSize(DESKTOP);
    await measureClockIns(admin, await enter('aisha'));
  });
}

void main();
