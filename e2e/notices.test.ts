import type { Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { expectAccessible } from './accessibility';
import { createCompany, PHONE, press, setUpDemo, signIn } from './demo';

const demo = setUpDemo();
// Two browsers each.
vi.setConfig({ testTimeout: 180_000 });

/** The browser's tray cannot be clicked from here, so the page gets one that can. */
const TRAY = `window.tray = [];
window.Notification = class extends EventTarget {
  static permission = 'granted';
  constructor(title, { body }) { super(); tray.push(Object.assign(this, { title, body })); }
  close() {}
}`;

async function enterWithTray(name: string): Promise<Page> {
  const page = await demo.open();
  await page.addInitScript(TRAY);
  let hasToken = false;
  page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => (hasToken ||= payload.includes('DeviceTokens'))),
  );
  await signIn(page, name);
  // Nothing is pushed to a browser before that.
  await expect.poll(() => hasToken, { timeout: 20_000 }).toBe(true);
  return page;
}

async function tapPush(page: Page, text: string): Promise<void> {
  const push = `tray.find(({ title, body }) => (title + body).includes(${JSON.stringify(text)}))`;
  await expect.poll(() => page.evaluate(`Boolean(${push})`), { timeout: 20_000 }).toBe(true);
  await page.evaluate(`${push}.dispatchEvent(new Event('click'))`);
}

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
  await admin.reload();
  await saved.waitFor();
  await admin.goto('/planner?date=2024-03-05');
  await press(admin, /Northside Roofing/);
  await press(admin, 'Change company');
  await admin.getByRole('button', { name: /Create/ }).click();
  await createCompany(admin, 'Larkfield');

  await clock(member, 'Add Timesheet', 'Clock In');
  await clock(member, 'Clock Out', 'Clock Out');
  await tapPush(admin, 'Ben Okafor');
  const workDay = admin.getByRole('group', { name: 'Ben Okafor', exact: true });
  await workDay.waitFor();
  expect(admin.url()).toContain('workDay=');
  await admin.getByRole('button', { name: /Northside Roofing/ }).waitFor();

  // The same notice acts again, from the tray and from the list; a reload does not show it anew.
  await press(admin, /^Schedule/);
  await workDay.waitFor({ state: 'detached' });
  await tapPush(admin, 'Ben Okafor');
  await workDay.waitFor();
  await admin.goto('/notifications');
  const notice = admin.getByRole('button', { name: /Ben Okafor/ }).first();
  await notice.getByRole('img', { name: 'Unread' }).waitFor();
  await expectAccessible(admin);
  await notice.click();
  await workDay.waitFor();
  expect(await admin.evaluate('tray.length')).toBe(0);

  await admin.goBack();
  await notice.waitFor();
  await notice.getByRole('img', { name: 'Unread' }).waitFor({ state: 'detached' });
  await press(admin, 'Clear all');
  await press(admin, 'Yes');
  await admin.getByText('All caught up!').waitFor();
});

test("a message's notice opens its chat, and is cleared from the list", async () => {
  const [reader, writer] = await Promise.all([enterWithTray('ines'), demo.enter('tomasz')]);
  await reader.setViewportSize(PHONE);
  await writer.goto('/chat');
  await writer.getByRole('textbox', { name: 'Your message' }).fill('The ladder is in the van');
  await writer.keyboard.press('Enter');
  await tapPush(reader, 'The ladder is in the van');
  await reader.getByRole('textbox', { name: 'Your message' }).click();
  expect(reader.url()).toContain('/chat?chat=');

  const other = await demo.enter('aisha');
  await other.goto('/notifications');
  const notice = other.getByRole('button', { name: /The ladder is in the van/ });
  await notice.hover();
  await other.getByRole('button', { name: 'Clear', exact: true }).first().click();
  await notice.waitFor({ state: 'detached' });
});
