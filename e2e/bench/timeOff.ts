/**
 * The time-off timeline of 200 people over 31 days, among 12,000 requests, in Chromium. `npx tsx e2e/bench/timeOff.ts`
 */
import type { Page } from 'playwright-core';
import { addMonths, toDay } from '@/domain/dates/dates';
import { fillCompany } from '../../backend/bench/largeCompany';
import { fillLeave } from '../../backend/bench/largeLeave';
import { OWNER } from '../../backend/seed/people';
import { DESKTOP } from '../demo';
import { report, reportAll, reportLongTasks, REST } from './report';
import { COMPANY, withSystem } from './setUp';

const BAR = '[role=button][aria-label^="Person "]';

/** The times from a press to the first frames with bars, with all that are in view, and with all of them. */
type Opening = [first: number, inView: number, all: number];

async function timeOpening(page: Page, press: () => Promise<void>): Promise<Opening> {
  await page.waitForTimeout(4 * REST);
  const opening = page.evaluate(async (bar): Promise<Opening> => {
    const { probe } = window;
    const earlier = document.querySelector(bar);
    const frames: { at: number; inView: number; all: number }[] = [];
    await probe.painted(() => !earlier?.isConnected && document.querySelector(bar) !== null);
    for (let at = Date.now(); at - (frames.at(-1)?.at ?? at) < 3000; at = await probe.painted(() => true)) {
      const bars = [...document.querySelectorAll(bar)];
      if (bars.length === frames.at(-1)?.all) continue;
      const below = bars.findIndex((one) => one.getBoundingClientRect().top > innerHeight);
      frames.push({ at, inView: below < 0 ? bars.length : below, all: bars.length });
    }
    const last = frames.at(-1);
    const [first = NaN, inView = NaN, all = NaN] = [
      frames[0],
      frames.find((one) => one.inView === last?.inView),
      last,
    ].map((frame) => frame && frame.at - probe.pressedAt);
    return [first, inView, all];
  }, BAR);
  await press();
  return opening;
}

function reportOpenings(name: string, openings: readonly Opening[]): void {
  for (const [index, end] of ['the first bars', 'all bars in view', 'all 200 rows'].entries()) {
    const times = openings.map((opening) => opening[index] ?? NaN);
    reportAll(`${name}, until ${end}`, times);
  }
}

/** Once the app has fetched its other screens, as it does some seconds after its start. */
async function openTab(page: Page): Promise<Opening> {
  const nextScript = () => page.waitForRequest(/\.js$/, { timeout: 6 * REST }).catch(() => null);
  while (await nextScript());
  return timeOpening(page, () => page.getByText('Time Off', { exact: true }).first().click());
}

/** The device keeps every month that it has shown, so that later ones are found among more requests. */
async function measureMonths(page: Page): Promise<void> {
  const openings: Opening[] = [];
  const back = page.getByRole('button', { name: /^Prev/ });
  for (let month = 0; month < 6; month++) openings.push(await timeOpening(page, () => back.click()));
  reportOpenings('an earlier month', openings);
}

async function measureReturns(page: Page): Promise<void> {
  const openings: Opening[] = [];
  for (let run = 0; run < 3; run++) {
    await page.goto('/planner');
    openings.push(await openTab(page));
  }
  reportOpenings('the first opening after a reload', openings);
}

async function measureScrolling(page: Page): Promise<void> {
  const bar = page.locator(BAR).first();
  const [label, avatar] = [page.getByText('1st', { exact: true }), page.getByText('Pe', { exact: true }).first()];
  const places = async () => {
    const [ofBar, ofLabel, ofAvatar] = await Promise.all([bar, label, avatar].map((one) => one.boundingBox()));
    if (!ofBar || !ofLabel || !ofAvatar) throw new Error('The timeline is not shown.');
    return [ofBar.x - ofLabel.x, ofBar.y - ofAvatar.y, ofLabel.y, ofAvatar.x];
  };
  const before = await places();
  await page.mouse.move(DESKTOP.width / 2, DESKTOP.height / 2);
  await reportLongTasks('scrolling 10,000 px down and 800 px sideways', page, async () => {
    for (let step = 0; step < 100; step++) {
      await page.mouse.wheel(8, 100);
      await page.waitForTimeout(16);
    }
  });
  await page.waitForTimeout(REST);
  const slips = (await places()).map((place, index) => Math.abs(place - (before[index] ?? NaN)));
  report('days and people out of step with the bars', `${Math.round(Math.max(...slips))} px`);
}

async function fill(folder: string): Promise<void> {
  await fillCompany(folder, { ...COMPANY, cutOffs: ['LAST_DAY'] }, toDay(), {}, 5);
  await fillLeave(folder, OWNER.uid, addMonths(toDay(), 1));
}

async function main(): Promise<void> {
  await withSystem(fill, async (enter) => {
    const openings: Opening[] = [];
    for (let device = 0; device < 3; device++) {
      const page = await enter('olivia');
      openings.push(await openTab(page));
      await page.close();
    }
    reportOpenings('the first opening on a new device', openings);
    const page = await enter('olivia');
    await openTab(page);
    await measureScrolling(page);
    await measureMonths(page);
    await measureReturns(page);
  });
}

void main();
