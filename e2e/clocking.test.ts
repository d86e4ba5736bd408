/*
 * Runs work days through the clock form, from the first press over breaks and tasks to the stored
 * record, and checks the times and hours in that record. The test process itself signs in as the
 * owner, to change company rules and read the database, while the pages act as staff. Times are
 * set by hand on the pages' clocks, so that durations come out exact. A test that needs other
 * company rules writes them before its page arrives.
 */
import { fileURLToPath } from 'node:url';
import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline, ref, update } from 'firebase/database';
import type { BrowserContext, Page } from 'playwright-core';
import { expect } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { authentication } from '@/services/firebase/auth';
import { database, readValue } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { OWNER, PASSWORD } from '../backend/seed/people';
import { expectAccessible } from './accessibility';
import { PHONE, press, setUpDemo } from './demo';
import {
  arrive,
  AT_SITE,
  button,
  closed,
  plannerRow,
  pressApart,
  pressInDialog,
  rest,
  setTime,
  stored,
  topDialog,
} from './steps';

const demo = setUpDemo();
const PIN = OWNER.uid;
const PHOTO = fileURLToPath(new URL('../src/assets/location-marker.png', import.meta.url));

// The server address is set first, so that the sign-in goes to the demo. An update changes the
// named rules and leaves the others as they are; later tests use that to switch photos off without
// touching the positions.
beforeAll(async () => {
  setServer({ url: demo.url });
  await signInWithEmailAndPassword(authentication(), OWNER.email, PASSWORD);
  await update(ref(database(), `Companies/${PIN}`), { locationEnabled: true, photoClockIn: true, photoClockOut: true });
});
afterAll(() => goOffline(database()));

/**
 * For example, at(5, '21:58') gives '2024-03-05T21:58:00+05:30'. The day must have one digit,
 * because the 0 before it is fixed. The same strings are expected in stored records, offset
 * included.
 */
const at = (day: number, clock: string) => `2024-03-0${day}T${clock}:00+05:30`;

/**
 * The map image in the dialog is the sign that a position is known. Tests wait for it before they
 * press Clock In, so that the entry has its place.
 */
const located = (page: Page) => page.getByRole('dialog').locator('img[src*=staticmap]').waitFor({ state: 'attached' });

async function openClock(page: Page, time: string) {
  await page.clock.setSystemTime(new Date(time));
  await pressApart(page, 'Clock Out');
  await page.getByRole('timer').waitFor();
}

/**
 * A progress bar means that the form is still busy. With first() several bars can be waited for
 * without an error, and the wait ends when none is left. The exact name keeps other buttons that
 * contain the same words from matching.
 */
async function clock(page: Page, name: string) {
  await page.getByRole('dialog').getByRole('progressbar').first().waitFor({ state: 'detached' });
  await page.getByRole('dialog').getByRole('button', { name, exact: true }).click();
}

/**
 * A new page in the same context finds what the closed one had stored, and has to send it.
 */
async function comeBack(context: BrowserContext) {
  await context.setOffline(false);
  await (await context.newPage()).goto('/');
}

test('a night shift with job, place, photos, task and break ends offline and arrives whole', async () => {
  const page = await arrive(demo, 'ben', at(5, '21:58'));
  await press(page, 'Add Timesheet');
  await press(page, 'Job');
  await press(page, /Wharf Street 18/);
  await located(page);
  await expectAccessible(page);
  await page.clock.setSystemTime(new Date(at(5, '22:00')));
  await clock(page, 'Clock In');
  const [camera] = await Promise.all([page.waitForEvent('filechooser'), press(page, 'Continue')]);
  // The clock counts from the press, however long the photo takes.
  await page.clock.setSystemTime(new Date(at(5, '22:03')));
  await camera.setFiles(PHOTO);
  await closed(page);

  await openClock(page, at(5, '22:10'));
  await press(page, /Start Task$/);
  await press(page, /Shingl/);
  await button(page, 'End task').waitFor();
  await expectAccessible(page);
  // Nobody presses End task: the start of the break ends the task, which is why the record below
  // has it end at 23:00.
  await page.clock.setSystemTime(new Date(at(5, '23:00')));
  await clock(page, 'Start Break');
  await closed(page);
  await openClock(page, at(5, '23:30'));
  await clock(page, 'End Break');
  await closed(page);
  // The first part must have reached the database before the line is cut. The break from 23:00 to
  // 23:30 gives a lunchTime of '30', kept as a string.
  await expect.poll(() => stored('demo-ben')).toMatchObject([{ lunchTime: '30', startLocation: expect.any(String) }]);

  // In a cellar, where the phone finds no position either.
  await page.context().setOffline(true);
  await page.context().setGeolocation(null);
  await openClock(page, at(6, '02:00'));
  const [again] = await Promise.all([page.waitForEvent('filechooser'), clock(page, 'Clock Out')]);
  // Taller than a selfie is stored.
  await again.setFiles({ name: 'face.png', mimeType: 'image/png', buffer: await page.screenshot() });
  await closed(page);
  // Closed while still offline, so the clock-out has to reach the server from the page that
  // comeBack opens.
  await page.close();
  await comeBack(page.context());

  const address = '45.52000, -122.68000';
  const photo = { url: expect.stringContaining('Media'), width: 68, height: 68 };
  const both = {
    jobId: 'demo-wharf',
    startLocation: address,
    endLocation: address,
    clockInPhoto: photo,
    clockOutPhoto: { ...photo, ...PHONE },
  };
  // The shift is split at midnight. 22:00 to 24:00 less the half-hour break is 1.5 hours, and
  // 00:00 to 02:00 is 2 hours. Place and photos stand in both halves. The array also fixes the
  // number of records at two.
  await expect
    .poll(() => stored('demo-ben'))
    .toMatchObject([
      {
        ...both,
        startTime: at(5, '22:00'),
        duration: 1.5 * HOUR_MS,
        breaks: [{ startTime: at(5, '23:00'), endTime: at(5, '23:30'), startAddress: address, endAddress: address }],
        tasks: [{ taskId: 'demo-shingle', startTime: at(5, '22:10'), endTime: at(5, '23:00') }],
      },
      { ...both, queryDate: '2024-03-06', endTime: at(6, '02:00'), duration: 2 * HOUR_MS },
    ]);
  expect(await readValue(`WorkDayTimers/${PIN}/demo-ben`)).toBeNull();
});

test('whoever clocks in while the phone ends the page under its camera is told once, and nobody else', async () => {
  const page = await arrive(demo, 'jonas', at(5, '08:00'));
  // Leaves the waiting for the file chooser to its callers, since the first time a Continue button
  // comes in between and later the camera opens straight from Clock In.
  const openCamera = async (from: Page) => {
    await press(from, 'Add Timesheet');
    await located(from);
    await clock(from, 'Clock In');
  };
  await openCamera(page);
  await Promise.all([page.waitForEvent('filechooser'), press(page, 'Continue')]);
  const other = await page.context().newPage();
  const notice = other.getByText(/^Your phone closed Ovanto/);
  await other.goto('/');
  await button(other, 'Add Timesheet').waitFor();
  // The first page is still alive with its camera open, so another page must not report it as
  // closed.
  expect(await notice.count()).toBe(0);

  // The navigation can reject as the page dies under it; the rejection is swallowed, and the crash
  // event is what counts.
  await Promise.all([page.waitForEvent('crash'), page.goto('chrome://crash').catch(() => {})]);
  // The browser writes its crash down first.
  await other.reload();
  await notice.waitFor();
  await press(other, /^OK$/i);
  await closed(other);

  // Left on purpose, and then tried again.
  await Promise.all([other.waitForEvent('filechooser'), openCamera(other)]);
  // A reload is no crash, so no notice may stand in the way of the second attempt.
  await other.reload();
  const [camera] = await Promise.all([other.waitForEvent('filechooser'), openCamera(other)]);
  await camera.setFiles(PHOTO);
  await closed(other);
  await expect.poll(() => readValue(`WorkDayTimers/${PIN}/demo-jonas`)).toBeTruthy();
});

test('an open editor follows its work day, and goes on with it when somebody else ends it', async () => {
  const [phone, tablet] = await Promise.all([demo.enter('tomasz', AT_SITE), demo.enter('olivia')]);
  const running = () => readValue<WorkDay>(`WorkDayTimers/${PIN}/demo-tomasz`);
  await press(phone, 'Clock Out');
  await press(phone, /^Job/);
  // On its side, with the keyboard open.
  await phone.setViewportSize({ width: 480, height: 263 });
  await press(phone, /Elm Park gym/);
  await phone.setViewportSize(PHONE);
  await press(phone, /^Add Notes/);
  await phone.getByRole('textbox').fill('Ladder is broken');
  await phone.keyboard.press('Escape');
  await expect.poll(running).toMatchObject({ jobId: 'demo-gym', notes: [{ text: 'Ladder is broken' }] });

  await tablet.goto(`/employee-planner?employeeId=demo-tomasz`);
  for (const [action, then] of [
    ['Start Break', 'On Break'],
    ['End Break', 'Clocked In'],
  ] as const) {
    await pressApart(tablet, 'Clock Out');
    await clock(tablet, action);
    await closed(tablet);
    await phone.getByRole('timer').getByText(then).waitFor();
  }
  await pressApart(tablet, 'Clock Out');
  await clock(tablet, 'Clock Out');
  await phone.getByRole('dialog').getByRole('timer').waitFor({ state: 'detached' });
  await press(phone, /^End time/);
  await press(phone, 'Confirm');
  await clock(phone, 'Submit');
  await closed(phone);
});

test('an entry with a break outside its shift is told so, and keeps what was typed', async () => {
  const page = await arrive(demo, 'aisha', at(5, '18:00'));
  // Confirms the suggested time unless hours are given. The picker must be gone before the next
  // field is pressed, or a second Confirm could hit the old one.
  const accept = async (field: RegExp, hours?: string) => {
    await press(page, field);
    if (hours) await page.getByRole('textbox', { name: 'Hours' }).fill(hours);
    await press(page, 'Confirm');
    await button(page, 'Confirm').waitFor({ state: 'detached' });
  };
  await press(page, 'Add Timesheet');
  await accept(/^Start time/);
  await accept(/^End time/);
  await press(page, 'Add break');
  await accept(/^Break start/);
  await accept(/^Break end/);
  await press(page, /^Start time/);
  await press(page, 'Keyboard');
  // A start at 9 puts the break at 7:30 before the shift, so the entry is refused and nothing is
  // stored.
  await page.getByRole('textbox', { name: 'Hours' }).fill('9');
  await press(page, 'Confirm');
  await clock(page, 'Submit');
  await page.getByText('Invalid break range').waitFor();
  await press(page, /^OK$/i);
  await button(page, 'Break start, 7:30am').waitFor();
  expect(await stored('demo-aisha')).toEqual([]);

  // The picker is still in keyboard mode from before, so the hours go straight in. From 6:00 on,
  // the break at 7:30 fits, and 8.5 hours with a half-hour break mean an end at 15:00.
  await accept(/^Start time/, '6');
  await clock(page, 'Submit');
  await closed(page);
  expect(await stored('demo-aisha')).toMatchObject([
    { startTime: at(5, '06:00'), lunchTime: '30', duration: 8.5 * HOUR_MS },
  ]);
});

test('a split shift is corrected as a whole, with its break over midnight', async () => {
  await update(ref(database(), `Companies/${PIN}`), { photoClockIn: false, photoClockOut: false });
  const page = await arrive(demo, 'ines', at(5, '21:58'));
  await press(page, 'Add Timesheet');
  await located(page);
  await page.clock.setSystemTime(new Date(at(5, '22:00')));
  await clock(page, 'Clock In');
  await closed(page);
  // The break lies 15 minutes on either side of midnight. With the end later moved from 6:00 to
  // 7:00, the halves come to 2 h - 15 min = 1.75 hours and 7 h - 15 min = 6.75 hours.
  for (const [time, action] of [
    [at(5, '23:45'), 'Start Break'],
    [at(6, '00:15'), 'End Break'],
    [at(6, '06:00'), 'Clock Out'],
  ] as const) {
    await openClock(page, time);
    await clock(page, action);
    await closed(page);
  }

  await press(page, /^Tuesday, March 5, 2024/);
  await page.getByText('Overnight shift - Ends Mar 6th').click();
  await page.getByRole('menuitem', { name: 'Edit Work Day' }).click();
  // The form was opened from the first day but shows the break end and the end time of the second,
  // so it edits both halves together.
  await button(page, 'Break end, 12:15am').waitFor();
  await press(page, 'End time, 6:00am');
  await press(page, 'Keyboard');
  await page.getByRole('textbox', { name: 'Hours' }).fill('7');
  await press(page, 'Confirm');
  await clock(page, 'Submit');
  await closed(page);
  expect(await stored('demo-ines')).toMatchObject([
    { startTime: at(5, '22:00'), lunchTime: '15', duration: 1.75 * HOUR_MS },
    { endTime: at(6, '07:00'), lunchTime: '15', duration: 6.75 * HOUR_MS },
  ]);
});

test('a shift counts once that began on a phone without a signal, and ran and ended on a tablet', async () => {
  await update(ref(database(), `Companies/${PIN}`), { photoClockIn: false, photoClockOut: false });
  const clockIn = async (page: Page) => {
    await pressApart(page, 'Add Timesheet');
    await located(page);
    await clock(page, 'Clock In');
    await closed(page);
  };
  const phone = await arrive(demo, 'priya', at(5, '08:00'));
  const tablet = await arrive(demo, 'priya', at(5, '08:20'));
  // Without a signal a browser has only what has come before.
  await press(phone, 'Add Timesheet');
  await located(phone);
  await clock(phone, 'Close');
  await closed(phone);
  await phone.context().setOffline(true);
  // The phone's start at 8:00 stays on the phone for now, and the tablet begins a clock of its own
  // at 8:20. The outcome has to be one shift from the earlier start: 12:00 - 8:00 = 4 hours, not
  // the 3 h 40 min of the tablet.
  await clockIn(phone);
  await clockIn(tablet);
  await openClock(tablet, at(5, '12:00'));
  await clock(tablet, 'Clock Out');
  await closed(tablet);

  await phone.clock.setSystemTime(new Date(at(5, '14:00')));
  await phone.context().setOffline(false);
  await phone.getByText('It has 4h, from 8:00am to 12:00pm.').waitFor();
  expect(await stored('demo-priya')).toMatchObject([
    { startTime: at(5, '08:00'), endTime: at(5, '12:00'), duration: 4 * HOUR_MS },
  ]);
  expect(await readValue(`WorkDayTimers/${PIN}/demo-priya`)).toBeNull();
});

test('a clock-out asks for its break and counts from its press, then asks about a mistyped one and a forgotten clock', async () => {
  const rules = { photoClockIn: false, photoClockOut: false, showBreakTimes: false, breakRequired: true };
  await update(ref(database(), `Companies/${PIN}`), rules);
  const page = await arrive(demo, 'luca', at(5, '08:00'));
  const clockIn = async () => {
    await pressApart(page, 'Add Timesheet');
    await located(page);
    await clock(page, 'Clock In');
    await closed(page);
  };
  const enterBreak = async (minutes: string) => {
    await topDialog(page).getByRole('textbox').fill(minutes);
    await pressInDialog(page, 'Submit');
  };
  const question = (text: string | RegExp) => page.getByRole('alertdialog').getByText(text).waitFor();
  await clockIn();
  await openClock(page, at(5, '12:00'));
  await clock(page, 'Clock Out');
  // Another 20 minutes pass while the form is open. A break of 300 minutes exceeds the 4 hours
  // worked, so 0m remain and the question comes. With 30 the result is 12:00 - 8:00 - 0:30 = 3.5
  // hours, without the 20 minutes.
  await page.clock.setSystemTime(new Date(at(5, '12:20')));
  await enterBreak('300');
  await question('Clocked out: 0m since Tuesday, 8:00am. Is that right?');
  await expectAccessible(page);
  await press(page, /^No$/i);
  const minutes = page.getByLabel('Minutes on break');
  expect(await minutes.inputValue()).toBe('300');
  await minutes.fill('30');
  await pressInDialog(page, 'Submit');
  await closed(page);
  await expect.poll(() => stored('demo-luca')).toMatchObject([{ lunchTime: '30', duration: 3.5 * HOUR_MS }]);

  await page.clock.setSystemTime(new Date(at(5, '13:00')));
  await clockIn();
  await page.clock.setSystemTime(new Date(at(6, '07:00')));
  // The focus event stands for coming back to the page, which makes it move on to the new day.
  await page.evaluate(() => window.dispatchEvent(new Event('focus')));
  await page.getByRole('heading', { name: '6 Wednesday' }).waitFor();
  await pressApart(page, 'Add Timesheet');
  await clock(page, 'Edit Work Day');
  await clock(page, 'Clock Out');
  await enterBreak('30');
  // 13:00 to 7:00 is 18 hours, less the 30 minutes of break.
  await question('Clocked out: 17h 30m since Tuesday, 1:00pm. Is that right?');
  await page.clock.setSystemTime(new Date(at(6, '07:05')));
  await press(page, /^No$/i);
  // The form stays, so that nobody is paid for the night.
  await page.getByText('17h').last().waitFor();
  // 5 PM is taken on the day of the start, not on that of the old end: 13:00 to 17:00 less 30
  // minutes is 3.5 hours.
  await setTime(page, /^End time, 7/, '5', 'PM');
  await pressInDialog(page, 'Submit');
  // What he came for.
  await page.getByRole('heading', { name: 'Edit Work Day' }).waitFor({ state: 'detached' });
  await rest(page);
  await clock(page, 'Clock In');
  await closed(page);
  await expect
    .poll(() => stored('demo-luca'))
    .toMatchObject([{}, { endTime: at(5, '17:00'), duration: 3.5 * HOUR_MS }, { startDate: at(6, '07:05') }]);
});

test('a night stays on show when it ends, is found after a restart, and keeps no clock from starting', async () => {
  const rules = { photoClockIn: false, photoClockOut: false, breakRequired: false, splitOvernightShifts: false };
  await update(ref(database(), `Companies/${PIN}`), rules);
  const page = await arrive(demo, 'grace', at(5, '21:58'));
  const night = plannerRow(page, 'Grace Mbeki').filter({ hasText: 'Overnight shift - Ends Mar 6th' });
  const clockIn = async (time: string) => {
    await pressApart(page, 'Add Timesheet');
    await located(page);
    await page.clock.setSystemTime(new Date(time));
    await clock(page, 'Clock In');
    await closed(page);
  };
  await clockIn(at(5, '22:00'));
  await openClock(page, at(5, '22:10'));
  await press(page, /Start Task$/);
  await press(page, /Shingl/);
  await button(page, 'End task').waitFor();
  await expect.poll(() => page.getByRole('dialog').count()).toBe(1);
  await clock(page, 'Close');
  await closed(page);

  const comeBackToPage = () => page.evaluate(() => window.dispatchEvent(new Event('focus')));
  await page.clock.setSystemTime(new Date(at(6, '05:59')));
  await comeBackToPage();
  await page.getByRole('heading', { name: '6 Wednesday' }).waitFor();
  await openClock(page, at(6, '06:00'));
  await clock(page, 'Clock Out');
  await closed(page);
  await comeBackToPage();
  await rest(page);
  // A count looks once, so rest comes first: a late jump to Wednesday could otherwise go
  // unnoticed.
  expect(await night.count()).toBe(1);
  // As a phone's browser also does unasked.
  await page.reload();
  await press(page, /^Timesheets/);
  await night.waitFor();
  const opened = await page.context().newPage();
  await opened.goto('/');
  await press(opened, /^Timesheets/);
  await press(opened, 'Overnight shift - Starts Mar 5th');
  await opened.close();

  await night.click();
  await page.getByRole('menuitem', { name: 'Edit Work Day' }).click();
  await press(page, 'End time, 6:00am');
  await press(page, 'Keyboard');
  await page.getByRole('textbox', { name: 'Hours' }).fill('5');
  await press(page, 'Confirm');
  await clock(page, 'Submit');
  await closed(page);
  // The task was never ended by hand. It ended with the shift and follows it as the end moves from
  // 6:00 to 5:00.
  await night.getByRole('button', { name: 'Tasks' }).click();
  await page.getByRole('dialog').getByText('End: 5:00am').waitFor();
  await clock(page, 'Close');
  await closed(page);

  // A second night starts on the day on which the first ended. With splitting switched off, the
  // first stays one record from 22:00 to 5:00, which is 7 hours.
  await clockIn(at(6, '22:00'));
  await page.getByRole('heading', { name: '6 Wednesday' }).waitFor();
  await expect
    .poll(() => stored('demo-grace'))
    .toMatchObject([
      { queryDate: '2024-03-05', endTime: at(6, '05:00'), duration: 7 * HOUR_MS },
      { queryDate: '2024-03-06', startTime: at(6, '22:00') },
    ]);
});
