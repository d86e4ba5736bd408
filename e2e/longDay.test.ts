/*
 * Lets an employee clock two days of 14 hours under a faked clock, then looks at them as the
 * owner. The browser plays the people, while the test process signs in to the same server as the
 * owner to read what was stored. Each day ends in a question about its length: the first is left
 * unanswered, the second confirmed.
 */
import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline } from 'firebase/database';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import { authentication } from '@/services/firebase/auth';
import { database, readValue } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { OWNER, PASSWORD } from '../backend/seed/people';
import { expectAccessible } from './accessibility';
import { press, setUpDemo } from './demo';
import { arrive, closed, idle, pressApart, pressInDialog, rest, stored } from './steps';

const demo = setUpDemo();

beforeAll(async () => {
  setServer({ url: demo.url });
  await signInWithEmailAndPassword(authentication(), OWNER.email, PASSWORD);
});
afterAll(() => goOffline(database()));

/**
 * Takes a single-digit day of March 2024 and pins the offset: at(4, '08:00') is 02:30 UTC,
 * wherever the test runs.
 */
const at = (day: number, clock: string) => `2024-03-0${day}T${clock}:00+05:30`;

/**
 * Clocks from 08:00 to 22:00 by moving the page's clock between the two presses. It returns with
 * the question about the length still open, so the caller decides on the answer.
 */
async function work(page: Page, day: number): Promise<void> {
  await page.clock.setSystemTime(new Date(at(day, '08:00')));
  await pressApart(page, 'Add Timesheet');
  await pressInDialog(page, 'Clock In');
  await closed(page);
  await page.clock.setSystemTime(new Date(at(day, '22:00')));
  await pressApart(page, 'Clock Out');
  await page.getByRole('timer').waitFor();
  await rest(page);
  await pressInDialog(page, 'Clock Out');
}

test('a day of 14 hours counts from its press, whether or not its owner says that it is right', async () => {
  const page = await arrive(demo, 'ben', at(4, '07:59'));
  await work(page, 4);
  await page.getByText('Clocked out: 14h since Monday, 8:00am. Is that right?').waitFor();
  await expectAccessible(page);
  const day = { startTime: at(4, '08:00'), endTime: at(4, '22:00'), duration: 14 * HOUR_MS };
  // Polled, as the write may arrive after the question shows. The array must match in length too:
  // one entry, of 22 - 8 = 14 hours.
  await expect.poll(() => stored('demo-ben')).toMatchObject([day]);
  // No timer is left running, although nobody has answered yet.
  expect(await readValue(`WorkDayTimers/${OWNER.uid}/demo-ben`)).toBeNull();
  // Her phone goes into the pocket, and its browser starts anew.
  await page.reload();
  await press(page, /^Timesheets/);

  await work(page, 5);
  await press(page, 'Yes');
  await closed(page);

  const owner = await arrive(demo, 'olivia', at(6, '09:00'));
  await owner.goto('/manage-pay-period');
  const row = owner.getByRole('group', { name: 'Ben Okafor', exact: true });
  // The unanswered day was stored all the same, and the owner is told of it when she goes to pay.
  await row.getByRole('button', { name: 'Mark Paid' }).and(idle(owner)).click();
  await owner.getByText('Mar 4, 2024 (14h): somebody may have forgotten to clock out.').waitFor();
});
