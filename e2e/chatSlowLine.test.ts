/*
 * Three people write in one group over a delayed line, and their pages must agree on order, number
 * and read state. Olivia writes offline with a clock that is a day behind, Ben's page can claim to
 * be hidden, and Aisha supplies the other messages. The delay is raised once the group is open
 * everywhere, so that the setup stays quick.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { setUpBrowser } from './browser';
import { DESKTOP, press, setUpSystem, signIn } from './demo';
import { say } from './steps';

// Three browsers, one of them far away.
vi.setConfig({ testTimeout: 300_000 });

const far = setUpSystem({ demo: true, roundTrip: 10 });
const getNear = setUpBrowser();

const picture = { name: 'roof.png', mimeType: 'image/png', buffer: readFileSync('assets/icon.png') };

/**
 * A Date without arguments goes through the replaced now(), which is 864e5 ms, one day, behind;
 * explicit times pass unchanged. It is added as an init script, so it is in force before the app's
 * own code runs.
 */
const DAY_SLOW = `Date = class extends Date {
  constructor(...time) { super(...(time.length ? time : [Date.now()])); }
  static now() { return super.now() - 864e5; }
}`;

/** No page is ever hidden from a driver, so this one says that it is. */
const VISIBILITY = `Object.defineProperty(document, 'visibilityState', { get: () => window.sight ?? 'visible' })`;
const setSight = (page: Page, sight: string) =>
  page.evaluate(`window.sight = '${sight}'; document.dispatchEvent(new Event('visibilitychange'))`);

async function enterNear(name: string, script = ''): Promise<Page> {
  const near = await getNear();
  const page = await (await near.newContext({ viewport: DESKTOP, baseURL: far.url })).newPage();
  await page.addInitScript(script);
  await signIn(page, name);
  await page.goto('/chat');
  return page;
}

/**
 * The group has no name of its own here and is listed by its other members, in whatever order:
 * 'Aisha Karim, ' matches as well as 'Ben Okafor, Aisha'.
 */
const openGroup = (page: Page) =>
  page
    .getByRole('button', { name: /^Aisha.*, |^\w+ \w+, Aisha/ })
    .first()
    .click();

/** The number on the tab. */
const unread = async (page: Page) =>
  Number(/\d+/.exec(await page.getByRole('tab', { name: /chat/i }).innerText())?.[0] ?? 0);

/** The latest messages in the order of the page, which is that of a screen reader. */
const latest = (page: Page): Promise<string[]> =>
  page.evaluate(`[...document.querySelectorAll('main [role=group]')].slice(-4).map(
    (row) => row.querySelector('img[src*=ChatMedia], img[src^=blob]') ? 'picture' : /Board \\d+|cracked/.exec(row.textContent)?.[0])`);

test('what three people write arrives once, in one order, and counts as read when it was seen', async () => {
  const olivia = await far.open();
  await olivia.addInitScript(DAY_SLOW);
  await signIn(olivia, 'olivia');
  await olivia.goto('/chat');
  const [aisha, ben] = await Promise.all([enterNear('aisha'), enterNear('ben', VISIBILITY)]);
  await press(aisha, 'Direct Messages');
  for (const name of ['Ben Okafor', 'Olivia Hart']) await aisha.getByRole('checkbox', { name }).click();
  await press(aisha, 'Start');
  await say(aisha, 'Who is on the roof?');
  await Promise.all([openGroup(ben), openGroup(olivia)]);
  const readByAll = aisha.getByRole('img', { name: 'Read by all' });
  await readByAll.waitFor();
  // Taken after the group was read, so that later checks can add the new messages to it: 22
  // boards, the text and the picture make before + 24.
  const before = await unread(ben);
  await setSight(ben, 'hidden');
  far.line.delay = 800;

  await olivia.context().setOffline(true);
  await say(olivia, 'The beam is cracked');
  await press(olivia, /^Attach/);
  const chooser = olivia.waitForEvent('filechooser');
  await olivia.getByRole('menuitem').first().click();
  await (await chooser).setFiles(picture);
  await olivia.getByRole('img', { name: 'Pending' }).nth(1).waitFor();
  for (let count = 1; count <= 22; count++) await say(aisha, `Board ${count}`);
  // Without a signal she hands the tablet on.
  await olivia.getByRole('tab').first().click();
  await press(olivia, /Northside Roofing/);
  await press(olivia, 'Change company');
  await press(olivia, 'Logout');
  await press(olivia, 'Yes');
  await olivia.waitForURL('**/login');
  await olivia.context().setOffline(false);
  await signIn(olivia, 'olivia');
  await olivia.getByRole('tab', { name: /chat/i }).click();
  await openGroup(olivia);

  // Olivia wrote before the boards and by an earlier clock, yet hers come last, so neither the
  // moment of writing nor the device's clock may decide the order.
  const order = ['Board 21', 'Board 22', 'cracked', 'picture'];
  for (const page of [aisha, ben, olivia]) await expect.poll(() => latest(page)).toEqual(order);
  await expect.poll(() => unread(ben)).toBe(before + 24);
  // Ben's page holds the messages but counts as hidden, so none of those that Aisha now sees may
  // be marked as read by all.
  expect(await readByAll.count()).toBe(0);
  await setSight(ben, 'visible');
  await readByAll.nth(2).waitFor();
  await expect.poll(() => unread(ben)).toBe(before);

  // What comes in below older messages that he reads is not seen yet.
  await ben.getByText('Board 22').hover();
  // The wheel acts on what is under the mouse, hence the hover before it.
  await ben.mouse.wheel(0, -600);
  const toNewest = ben.getByRole('button', { name: 'Newest messages' });
  await toNewest.waitFor();
  await say(aisha, 'Board 23');
  await expect.poll(() => unread(ben)).toBe(before + 1);
  await toNewest.click();
  await expect.poll(() => unread(ben)).toBe(before);
});
