/*
 * Starts a system and a browser of its own, opens the app under a German locale and follows the
 * language from the first request to a second tab. The tests' two shared handles are set before
 * the test and closed after it.
 */
import type { Browser } from 'playwright-core';
import { openBrowser } from './browser';
import { startSystem } from './system';

let system: Awaited<ReturnType<typeof startSystem>>;
let browser: Browser;

beforeAll(async () => {
  [system, browser] = await Promise.all([startSystem(), openBrowser()]);
});
afterAll(async () => {
  // Neither handle is set if one of the two failed to start, hence the question marks.
  await browser?.close();
  await system?.stop();
});

test('the app speaks the browser’s language until somebody chooses another, which also turns the page', async () => {
  const context = await browser.newContext({ locale: 'de-AT', viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  const tables: string[] = [];
  // Listens before the page loads. A file such as /de-1.js adds "de": slice(1) drops the whole
  // match and keeps the captured code.
  page.on('request', (request) => tables.push(...(request.url().match(/\/(ar|de|es|fr|it|nb|pt|vi)-/) ?? []).slice(1)));
  await page.goto(system.url);
  await page.getByRole('checkbox', { name: 'Deutsch', checked: true }).waitFor();
  expect([...new Set(tables)]).toEqual(['de']);

  // Named in German here, since the list is still in the old language; after the change the same
  // entry is found by its Arabic name.
  await page.getByRole('checkbox', { name: 'Arabisch' }).click();
  await page.getByRole('button', { name: 'Ja' }).click();
  await page.getByRole('checkbox', { name: 'العربية', checked: true }).waitFor();
  expect(await page.locator('html').getAttribute('dir')).toBe('rtl');

  // Shares the context's storage but still reports de-AT, so Arabic can only come from the choice
  // made before.
  const later = await context.newPage();
  await later.goto(system.url);
  await later.getByRole('checkbox', { name: 'العربية', checked: true }).waitFor();
});
