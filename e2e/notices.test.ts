/*
 * Follows a push notice from the event that causes it to the browser's tray, the app's own list
 * and the screen it opens. One person waits with a tray while another clocks out or writes. The
 * page notes each notice it has shown in an attribute of its root element, and code sent to the
 * service worker reads the tray and stands in for a click. A page must have sent its token before
 * anything is triggered, or the notice would have nowhere to go.
 */
import type { Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { expectAccessible } from './accessibility';
import { createCompany, PHONE, press, setUpDemo, signIn } from './demo';

const demo = setUpDemo();
// Two browsers each.
vi.setConfig({ testTimeout: 180_000 });

/** Nothing is pushed to a page before its token is known. */
async function untilRegistered(page: Page, open: () => Promise<unknown>): Promise<void> {
  // Turns true with the first frame that mentions DeviceTokens and stays so. The listener is
  // attached before open runs, since the socket may be opened during the load.
  let hasToken = false;
  page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => (hasToken ||= payload.includes('DeviceTokens'))),
  );
  await open();
  await expect.poll(() => hasToken).toBe(true);
}

async function enterWithTray(name: string): Promise<Page> {
  const page = await demo.open({ permissions: ['notifications'] });
  // Belongs to the whole context, so pages opened later in it are covered as well. The note is
  // made after the real call has finished, and it is gone with the next load, as the document is
  // new.
  await page.context().addInitScript(() => {
    const show = ServiceWorkerRegistration.prototype.showNotification;
    ServiceWorkerRegistration.prototype.showNotification = async function (title, options) {
      await show.call(this, title, options);
      const { dataset } = document.documentElement;
      dataset.shown = `${dataset.shown ?? ''} ${title} ${options?.body}`;
    };
  });
  await untilRegistered(page, () => signIn(page, name));
  return page;
}

/**
 * Runs the code inside the first service worker, with the tray's notices at hand as shown. A
 * worker must already be registered, or there is nothing to evaluate in.
 */
const inTray = <Result>(page: Page, code: string) =>
  page.context().serviceWorkers()[0]!.evaluate<Result>(`registration.getNotifications().then((shown) => ${code})`);

/**
 * Returns source text for inTray, not a notice. JSON.stringify turns the wanted text into a valid
 * literal even if it holds quotes.
 */
const find = (text: string) => `shown.find(({ title, body }) => (title + body).includes(${JSON.stringify(text)}))`;

/** Chromium loses a notice whose tray is read while it is being shown, so the page tells when it is. */
const pushed = (page: Page, text: string) =>
  page.waitForFunction((wanted) => document.documentElement.dataset.shown?.includes(wanted), text);

/** The browser's tray cannot be clicked from here, so the worker is told that it was. */
const tap = (page: Page, text: string, stays = false) =>
  inTray(
    page,
    `{
      const notification = ${find(text)};
      if (${stays}) notification.close = () => {};
      const event = new NotificationEvent('notificationclick', { notification });
      event.waitUntil = (opened) => opened.catch(() => {});
      dispatchEvent(event);
    }`,
  );

/**
 * Opens the dialog, presses the action once it is no longer busy, and waits until the dialog is
 * gone, so that the next call cannot meet the old one.
 */
async function clock(page: Page, opener: string, action: string): Promise<void> {
  await press(page, opener);
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: action, exact: true }).and(page.locator(':not([aria-busy=true])')).click();
  await dialog.waitFor({ state: 'detached' });
}

test("a clock-out's notice, opened from another company, shows that work day", async () => {
  const [admin, member] = await Promise.all([enterWithTray('marcus'), demo.enter('ben', { viewport: PHONE })]);
  await admin.goto('/push-settings');
  const setting = admin.getByRole('checkbox', { name: /^Work Days Added/ });
  // The tick shows before it is saved.
  const saved = setting.and(admin.locator('[aria-checked=true][aria-busy=false]'));
  await setting.click();
  await saved.waitFor();
  await expectAccessible(admin);
  // Only a setting that reached the server or the device's storage can still be ticked after this.
  await admin.reload();
  await saved.waitFor();
  await admin.goto('/planner?date=2024-03-05');
  await press(admin, /Northside Roofing/);
  await press(admin, 'Change company');
  await admin.getByRole('button', { name: /Create/ }).click();
  // Creating Larkfield moves the admin out of Northside, where the clock-out is about to happen.
  await createCompany(admin, 'Larkfield');

  await clock(member, 'Add Timesheet', 'Clock In');
  await clock(member, 'Clock Out', 'Clock Out');
  await pushed(admin, 'Ben Okafor');
  // The last argument disables close on this notice, so that it stays in the tray for a second
  // click.
  await tap(admin, 'Ben Okafor', true);
  const workDay = admin.getByRole('group', { name: 'Ben Okafor', exact: true });
  await workDay.waitFor();
  expect(admin.url()).toContain('workDay=');
  // Opening the notice has also brought the admin back to the company it came from.
  await admin.getByRole('button', { name: /Northside Roofing/ }).waitFor();

  // The same notice acts again, from the tray and from the list; a reload does not show it anew.
  await press(admin, /^Schedule/);
  // The work day must leave the screen first, or the wait after the second click would be met by
  // the old one.
  await workDay.waitFor({ state: 'detached' });
  await tap(admin, 'Ben Okafor');
  await workDay.waitFor();
  await admin.goto('/notifications');
  const notice = admin.getByRole('button', { name: /Ben Okafor has clocked out/ });
  await notice.getByRole('img', { name: 'Unread' }).waitFor();
  await expectAccessible(admin);
  await notice.click();
  await workDay.waitFor();
  // The second click was allowed to close the notice, and loading the list has not put it back.
  expect(await inTray(admin, 'shown.length')).toBe(0);

  await admin.goBack();
  await notice.waitFor();
  await notice.getByRole('img', { name: 'Unread' }).waitFor({ state: 'detached' });
  await press(admin, 'Clear all');
  await press(admin, 'Yes');
  await admin.getByText('All caught up!').waitFor();
});

test("a message's notice opens its chat, also after the page was closed, and is cleared from the list", async () => {
  const [closed, writer] = await Promise.all([enterWithTray('ines'), demo.enter('tomasz')]);
  await writer.goto('/chat');
  const write = async (text: string) => {
    await writer.getByRole('textbox', { name: 'Your message' }).fill(text);
    await writer.keyboard.press('Enter');
  };
  await write('The ladder is in the van');
  // The page has to live until the notice is shown, because it is the page that reports it.
  await pushed(closed, 'The ladder is in the van');
  await closed.close();
  // The worker outlives its page within the context, so it can still take the click.
  await tap(closed, 'The ladder is in the van');
  const reader = await closed.context().newPage();
  await reader.setViewportSize(PHONE);
  // Opens the bare address, and yet the chat comes up: what the click asked for has waited for the
  // next page.
  await reader.goto('/');
  await reader.getByRole('textbox', { name: 'Your message' }).click();
  expect(reader.url()).toContain('/chat?chat=');

  const other = await demo.enter('aisha');
  await other.goto('/notifications');
  const notice = other.getByRole('button', { name: /The ladder is in the van/ });
  // The pointer goes onto the notice before its Clear button is pressed.
  await notice.hover();
  await other.getByRole('button', { name: 'Clear', exact: true }).first().click();
  await notice.waitFor({ state: 'detached' });

  // Whoever is next at this device must not read them.
  await untilRegistered(reader, () => reader.goto('/manage-companies'));
  // The reader now looks at the list of companies and not at the chat.
  await write('The van is at the shop');
  await pushed(reader, 'The van is at the shop');
  await press(reader, 'Logout');
  await press(reader, 'Yes');
  await reader.waitForURL('**/login');
  // The notice was seen to arrive before the logout, so an empty tray means that it was removed.
  expect(await inTray(reader, 'shown.length')).toBe(0);
});
