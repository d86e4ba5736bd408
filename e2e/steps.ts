import { readFileSync } from 'node:fs';
import type { BrowserContextOptions, Page } from 'playwright-core';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { WorkDay } from '@/domain/records/workDay';
import { began } from '@/domain/workDays/shiftSpan';
import { daysOf } from '@/features/workdays/references';
import { readValue } from '@/services/firebase/database';
import { OWNER } from '../backend/seed/people';
import { PHONE, press, type setUpDemo, signIn } from './demo';

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

export const idle = (page: Page) => page.locator(':not([aria-busy=true])');

export const topDialog = (page: Page) => page.getByRole('dialog').last();

export const pressInDialog = (page: Page, name: string | RegExp) =>
  topDialog(page).getByRole('button', { name, exact: true }).and(idle(page)).click();

/** In the form of a schedule. The end date comes down from where this is pressed. */
export async function repeat(page: Page): Promise<void> {
  await pressInDialog(page, 'Repeat');
  await rest(page);
}

/** Waits until no dialog is left. */
export const closed = (page: Page) => page.getByRole('dialog').first().waitFor({ state: 'detached' });

/** The browser's Back with a dialog open, which holds it: the step never ends. */
export const closeByBack = (page: Page) => page.goBack({ timeout: 500 }).catch(() => null);

export const choose = (page: Page, name: string) => page.getByRole('menuitem', { name }).click();

export const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

/** A row of a planner. The pages beside the one in view have their rows too. */
export const plannerRow = (page: Page, name: string) =>
  page.getByRole('group', { name, exact: true }).and(page.locator(':not([inert] *)'));

/**
 * A second press within 500 ms does nothing on a floating button, nor where a screen or a dialog has opened or closed under the
 * pointer. A journey can be that quick.
 */
export const rest = (page: Page) => page.waitForTimeout(600);

export async function pressApart(page: Page, name: string | RegExp): Promise<void> {
  await rest(page);
  await press(page, name);
}

export async function setTime(page: Page, field: RegExp, hours: string, half: 'AM' | 'PM'): Promise<void> {
  await page.getByRole('button', { name: field }).click();
  const picker = page
    .getByRole('dialog')
    .filter({ has: button(page, 'AM') })
    .last();
  const [toKeyboard, typedHours] = [
    picker.getByRole('button', { name: 'Keyboard' }),
    picker.getByRole('textbox').first(),
  ];
  await toKeyboard.or(typedHours).waitFor();
  if (await toKeyboard.isVisible()) await toKeyboard.click();
  await typedHours.fill(hours);
  await picker.getByRole('textbox').last().fill('00');
  await picker.getByRole('button', { name: half, exact: true }).click();
  await picker.getByRole('button', { name: 'Confirm' }).click();
  await picker.waitFor({ state: 'detached' });
}

/** How a day of a calendar is called. */
export const labelOfDay = (day: string) => localizedMoment(day).format('dddd, LL');

/** The days of a request for leave, in the month that the picker opens on. */
export async function pickDays(page: Page, ...days: string[]): Promise<void> {
  await press(page, /^Start Date/);
  for (const day of days) await press(page, labelOfDay(day));
  await press(page, 'Confirm');
}

export async function say(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Your message' }).click();
  await page.keyboard.insertText(text);
  await page.keyboard.press('Enter');
}

export async function download(page: Page, start: () => Promise<void>) {
  const [file] = await Promise.all([page.waitForEvent('download'), start()]);
  return { name: file.suggestedFilename(), content: readFileSync(await file.path()) };
}

/** From the export form, once it holds the address books@example.com. */
export async function exportAs(page: Page, format: string) {
  await page.getByRole('radio', { name: format }).click();
  await press(page, 'Export Report');
  await page.getByText('Export sent to books@example.com').waitFor();
  return download(page, () => press(page, 'Download File'));
}

const PASSWORD = 'correct horse';

/** From the sign-in page up to the password of somebody who is not of the demo company. */
export async function enterAddress(page: Page, email: string): Promise<void> {
  await press(page, 'Continue with Email');
  await page.getByLabel('username-input').fill(email);
  await page.keyboard.press('Enter');
  await page.getByLabel('password-input').fill(PASSWORD);
}

export async function signUp(page: Page, email: string): Promise<void> {
  await enterAddress(page, email);
  await page.getByLabel('Confirm password').fill(PASSWORD);
  await page.keyboard.press('Enter');
}

/** On a phone at the site, in the first days of March 2024, long before the demo company's hours begin. */
export async function arrive(
  demo: ReturnType<typeof setUpDemo>,
  name: string,
  time: string,
  options?: BrowserContextOptions,
): Promise<Page> {
  const page = await demo.open({ ...AT_SITE, timezoneId: 'Asia/Kolkata', ...options });
  await page.clock.setSystemTime(new Date(time));
  await signIn(page, name);
  return page;
}

export const AT_SITE: BrowserContextOptions = {
  viewport: PHONE,
  geolocation: { latitude: 45.52, longitude: -122.68 },
  permissions: ['geolocation'],
};

/** What the server has of somebody's hours in those days. */
export async function stored(employeeId: string): Promise<WorkDay[]> {
  const days = daysOf(`WorkDaysMaster/${OWNER.uid}`, '2024-03-01', '2024-03-09');
  const found = await readValue<Record<string, WorkDay>>(days);
  const own = Object.values(found ?? {}).filter(({ employeeID }) => employeeID === employeeId);
  return own.sort((one, other) => began(one) - began(other));
}
