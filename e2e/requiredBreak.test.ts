import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline, ref, update } from 'firebase/database';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import { authentication } from '@/services/firebase/auth';
import { database, readValue } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { OWNER, PASSWORD } from '../backend/seed/people';
import { expectAccessible } from './accessibility';
import { setUpDemo } from './demo';
import { arrive, closeByBack, closed, pressApart, pressInDialog, rest, stored } from './steps';

const demo = setUpDemo();
const PIN = OWNER.uid;
const at = (day: number, clock: string) => `2024-03-0${day}T${clock}:00+05:30`;

beforeAll(async () => {
  setServer({ url: demo.url });
  await signInWithEmailAndPassword(authentication(), OWNER.email, PASSWORD);
  const rules = { breakRequired: true, showBreakTimes: false, restrictTimesheetEditing: true, locationEnabled: false };
  await update(ref(database(), `Companies/${PIN}`), rules);
});
afterAll(() => goOffline(database()));

const running = (id: string) => readValue(`WorkDayTimers/${PIN}/${id}`);
const breakEntry = (page: Page) => page.getByRole('dialog', { name: /^Breaks?$/ });

async function clockIn(page: Page): Promise<void> {
  await pressApart(page, 'Add Timesheet');
  await pressInDialog(page, 'Clock In');
  await closed(page);
}

/** The question about the break is open then. */
async function pressClockOut(page: Page, time: string): Promise<void> {
  await page.clock.setSystemTime(new Date(time));
  await pressApart(page, 'Clock Out');
  await page.getByRole('timer').waitFor();
  await rest(page);
  await pressInDialog(page, 'Clock Out');
  await breakEntry(page).waitFor();
}

async function enterBreak(page: Page, minutes: string): Promise<void> {
  await breakEntry(page).getByRole('textbox').fill(minutes);
  await pressInDialog(page, 'Submit');
  await closed(page);
}

test('a required break is asked for before the clock stops: closed, it runs on; left open, it is answered the next morning', async () => {
  const page = await arrive(demo, 'ben', at(5, '08:00'));
  await clockIn(page);
  await pressClockOut(page, at(5, '12:00'));
  await expectAccessible(page);
  for (const close of [
    () => pressInDialog(page, 'Close'),
    () => page.keyboard.press('Escape'),
    () => closeByBack(page),
  ]) {
    await close();
    await breakEntry(page).waitFor({ state: 'detached' });
    await page.getByRole('timer').getByText('Clocked In').waitFor();
    await rest(page);
    await pressInDialog(page, 'Clock Out');
    await breakEntry(page).waitFor();
  }
  await pressInDialog(page, 'Close');
  await breakEntry(page).waitFor({ state: 'detached' });
  await rest(page);
  await pressInDialog(page, 'Close');
  await closed(page);
  await page.reload();
  await rest(page);

  await pressClockOut(page, at(5, '17:00'));
  // Her phone goes into the pocket, and its browser drops the page.
  await page.clock.setSystemTime(new Date(at(6, '07:00')));
  expect(await running('demo-ben')).toBeTruthy();
  await page.goto('/settings');
  await breakEntry(page).getByText('Clocking out as of Tuesday, 5:00pm.').waitFor();
  await enterBreak(page, '30');
  await expect
    .poll(() => stored('demo-ben'))
    .toMatchObject([{ endTime: at(5, '17:00'), lunchTime: '30', duration: 8.5 * HOUR_MS }]);
  expect(await running('demo-ben')).toBeNull();
  await page.reload();
  await rest(page);
  await page.getByRole('tab').first().waitFor();
  expect(await breakEntry(page).count()).toBe(0);
});

test('a required break that is answered without a signal, after the page was dropped, ends the shift as of the press', async () => {
  const page = await arrive(demo, 'priya', at(5, '08:00'));
  await clockIn(page);
  await expect.poll(() => page.evaluate("caches.match('/').then(Boolean)")).toBe(true);
  await page.context().setOffline(true);
  await pressClockOut(page, at(5, '16:00'));
  await page.clock.setSystemTime(new Date(at(5, '16:30')));
  await page.reload();
  await breakEntry(page).waitFor();
  await enterBreak(page, '0');
  await page.context().setOffline(false);
  await expect
    .poll(() => stored('demo-priya'))
    .toMatchObject([{ endTime: at(5, '16:00'), lunchTime: '0', duration: 8 * HOUR_MS }]);
});
