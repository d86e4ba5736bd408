import type { Browser, Page } from 'playwright-core';
import { OWNER } from '../../backend/seed/people';
import { openBrowser } from '../browser';
import { DESKTOP, signIn } from '../demo';
import { startSystem } from '../system';
import { PROBE } from './probe';

/** `enter` signs a member in, by first name, on a page with the probe. */
type Measure = (enter: (name: string) => Promise<Page>) => Promise<void>;

/** The demo's accounts are added to the company that the seed finds under this PIN. */
export const COMPANY = { pin: OWNER.uid, owner: OWNER.uid, name: 'Northside Roofing', displayName: OWNER.name };

export async function withSystem(fill: (folder: string) => Promise<void>, measure: Measure): Promise<void> {
  const system = await startSystem({ demo: true, fill });
  await withBrowsers(system.url, measure).finally(system.stop);
}

/** A browser for each person: pages of one browser wait for each other's frames. */
export async function withBrowsers(baseURL: string, measure: Measure): Promise<void> {
  const browsers: Browser[] = [];
  await measure(async (name) => {
    const browser = await openBrowser();
    browsers.push(browser);
    const page = await browser.newPage({ viewport: DESKTOP, baseURL });
    page.setDefaultTimeout(60_000);
    await page.addInitScript(PROBE);
    await signIn(page, name);
    return page;
  }).finally(() => Promise.all(browsers.map((browser) => browser.close())));
}
