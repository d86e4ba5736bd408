/*
 * Clocks and types shifts that cross midnight on a phone with touch, and compares them with what
 * the database stores. The test process signs in as the owner first and changes the company's
 * settings, on which the forms in the browser then depend. Buttons are tapped at their bare
 * coordinates, so a test fails when one is out of a finger's reach.
 */
import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline, ref, update } from 'firebase/database';
import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import { authentication } from '@/services/firebase/auth';
import { database } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { OWNER, PASSWORD } from '../backend/seed/people';
import { PHONE, press, setUpDemo } from './demo';
import {
  arrive,
  button,
  closed,
  idle,
  labelOfDay,
  pressApart,
  pressInDialog,
  rest,
  setTime,
  shown,
  stored,
  topDialog,
} from './steps';

const demo = setUpDemo();
const PIN = OWNER.uid;

beforeAll(async () => {
  setServer({ url: demo.url });
  await signInWithEmailAndPassword(authentication(), OWNER.email, PASSWORD);
  // With jobRequired set, clocking in without a job is refused, which the first test provokes and
  // clockIn avoids by choosing one.
  await update(ref(database(), `Companies/${PIN}`), { locationEnabled: true, jobRequired: true });
});
afterAll(() => goOffline(database()));

const at = (day: number, clock: string) => `2024-03-0${day}T${clock}:00+05:30`;

/**
 * Playwright's touchscreen works only in a context that has touch.
 */
const TOUCH = { isMobile: true, hasTouch: true };

/** Whether a finger finds all of it, from the upper edge to the lower one. */
const isInReach = (target: Locator) =>
  target.evaluate((element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    // Probes two pixels inside each edge. A button at 800 with a height of 48 in a window 844 high
    // is probed at 802 and 846; the second point lies outside, elementFromPoint gives null, and
    // contains(null) is false. Something lying on top of the button fails it likewise.
    return [top + 2, top + height - 2].every((y) => element.contains(document.elementFromPoint(left + width / 2, y)));
  });

/** Presses where the button stands: nothing scrolls to it. */
async function tap(page: Page, name: string): Promise<void> {
  const target = topDialog(page).getByRole('button', { name, exact: true }).and(idle(page));
  // Loading content could still move the button after it was measured.
  await topDialog(page).getByRole('progressbar').first().waitFor({ state: 'detached' });
  await expect.poll(() => isInReach(target), { message: `"${name}" is in view` }).toBe(true);
  // Cannot well be null here, as the button has just been found on the screen.
  const { x, y, width, height } = (await target.boundingBox())!;
  // A raw tap waits for nothing and scrolls nothing, which is why the checks for idle and reach
  // come before it.
  await page.touchscreen.tap(x + width / 2, y + height / 2);
}

/**
 * Breaks and the end of the shift all sit behind the same Clock Out button; the name picks one of
 * them in the dialog. The clock is set first, because the press is what gets recorded.
 */
async function clock(page: Page, time: string, name: string): Promise<void> {
  await page.clock.setSystemTime(new Date(time));
  await pressApart(page, 'Clock Out');
  await page.getByRole('timer').waitFor();
  await tap(page, name);
}

test('a day, a night and the next evening are clocked on a phone without a scroll to the buttons', async () => {
  const page = await arrive(demo, 'ben', at(5, '08:00'), TOUCH);
  const job = button(page, 'Job');
  const clockIn = async (time: string) => {
    await page.clock.setSystemTime(new Date(time));
    await pressApart(page, 'Add Timesheet');
    await job.click();
    await pressInDialog(page, /Wharf Street 18/);
    await rest(page);
    await tap(page, 'Clock In');
    await closed(page);
  };

  // Held sideways, the phone has no room for the whole form.
  await page.setViewportSize({ width: PHONE.height, height: PHONE.width });
  await press(page, 'Add Timesheet');
  await rest(page);
  // Scrolls down until the Job field has left the view, which the next line confirms.
  await topDialog(page).getByText('Active Task').scrollIntoViewIfNeeded();
  expect(await isInReach(job)).toBe(false);
  await tap(page, 'Clock In');
  await shown(page, 'Complete all required fields');
  await press(page, 'OK');
  // After the refusal the form brings the missing field back into view by itself.
  await expect.poll(() => isInReach(job)).toBe(true);
  await press(page, 'Close');
  await closed(page);
  await page.setViewportSize(PHONE);

  await clockIn(at(5, '08:00'));
  // The break from 12:00 to 12:30 takes half an hour off the eight between 08:00 and 16:00, hence
  // the 7.5 hours below.
  await clock(page, at(5, '12:00'), 'Start Break');
  await closed(page);
  await clock(page, at(5, '12:30'), 'End Break');
  await closed(page);
  await clock(page, at(5, '16:00'), 'Clock Out');
  await closed(page);

  await clockIn(at(5, '22:00'));
  await clock(page, at(6, '06:00'), 'Clock Out');
  await closed(page);

  // The night is still on show.
  await page.getByRole('heading', { name: '5 Tuesday' }).waitFor();
  // This shift is left running, so the last entry is matched by its start alone.
  await clockIn(at(6, '22:00'));
  // Three shifts make four entries: the night is stored in two parts, one with its start on the
  // 5th and one with its end on the 6th.
  await expect
    .poll(() => stored('demo-ben'))
    .toMatchObject([
      { startTime: at(5, '08:00'), endTime: at(5, '16:00'), duration: 7.5 * HOUR_MS },
      { startTime: at(5, '22:00') },
      { endTime: at(6, '06:00') },
      { startTime: at(6, '22:00'), startDate: expect.anything() },
    ]);
});

test('hours that are typed for a night end on the next day, as the refusal of its end tells', async () => {
  const page = await arrive(demo, 'jonas', at(7, '09:00'), TOUCH);
  await press(page, 'Add Timesheet');
  await press(page, 'Job');
  await press(page, /Wharf Street 18/);
  await rest(page);
  await setTime(page, /^Start time/, '10', 'PM');
  // Still on the same date as the start, 6 AM comes before 10 PM, and that brings up the refusal.
  await setTime(page, /^End time/, '6', 'AM');
  await shown(page, /choose the next day with the small date/);
  await press(page, 'OK');
  await rest(page);
  await press(page, /^End time/);
  await press(page, 'Mar 7th');
  await pressInDialog(page, labelOfDay('2024-03-08'));
  // Confirms the day; the second Confirm, once the dialogs have settled, is for the time beneath
  // it.
  await pressInDialog(page, 'Confirm');
  await rest(page);
  await pressInDialog(page, 'Confirm');
  await rest(page);
  await tap(page, 'Submit');
  // At nine in the morning, last night may be meant.
  await shown(page, /still lie ahead/);
  // It is 09:00 on the 7th, and the shift starts at 22:00 that evening, so the form asks whether
  // this is meant.
  await pressApart(page, /^Yes$/i);
  await shown(page, /graveyard/i);
  await pressApart(page, /^Yes$/i);
  await closed(page);
  // Stored in two parts as well: the second runs from midnight to 06:00, which makes its 6 hours.
  await expect
    .poll(() => stored('demo-jonas'))
    .toMatchObject([{ startTime: at(7, '22:00') }, { endTime: at(8, '06:00'), duration: 6 * HOUR_MS }]);
});
