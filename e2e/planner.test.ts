import type { Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { addDays, addMonths, dayjs, startOfMonth, toDay, weekdayOf } from '@/domain/dates/dates';
import { expectAccessible } from './accessibility';
import { DESKTOP, PHONE, press, setUpDemo, signIn } from './demo';
import { button, choose, closed, idle, plannerRow, pressInDialog, repeat, rest, setTime, topDialog } from './steps';

const demo = setUpDemo();
// Two browsers each.
vi.setConfig({ testTimeout: 180_000 });

const openRow = (page: Page, name: string) => plannerRow(page, name).click({ position: { x: 120, y: 25 } });
const nextDay = (page: Page) => page.getByRole('group', { name: 'Date' }).getByRole('button', { name: 'Next' }).click();

/** Beyond the demo's own schedules and holidays, and with its week in one month. */
function firstMonday(monthsAhead: number): string {
  const first = startOfMonth(addMonths(toDay(), monthsAhead));
  return addDays(first, (8 - weekdayOf(first)) % 7);
}

const layouts = [
  { layout: 'desktop', viewport: DESKTOP, first: 'ben', name: 'Ben Okafor', wage: '$28.00', day: firstMonday(4) },
  { layout: 'phone', viewport: PHONE, first: 'aisha', name: 'Aisha Karim', wage: '$31.50', day: firstMonday(5) },
];

describe.each(layouts)('on a $layout', ({ viewport, first, name, wage, day }) => {
  const enterBoth = () => Promise.all([demo.enter('olivia', { viewport }), demo.enter(first, { viewport })]);

  test('an admin watches a clock-in arrive, corrects the day and reads its totals', async () => {
    const [admin, member] = await enterBoth();
    await press(admin, /^Timesheets/);
    await press(member, 'Add Timesheet');
    await pressInDialog(member, 'Clock In');
    await plannerRow(admin, name).waitFor();
    await closed(member);
    await press(member, 'Clock Out');
    await pressInDialog(member, 'Clock Out');
    await closed(member);

    await openRow(admin, name);
    await choose(admin, 'Edit Work Day');
    await setTime(admin, /Start time/i, '12', 'AM');
    await setTime(admin, /End time/i, '2', 'AM');
    await pressInDialog(admin, 'Submit');
    await closed(admin);
    await plannerRow(member, name)
      .getByText(/^2\s?h/)
      .waitFor();
    await expectAccessible(admin);

    if (viewport === PHONE) await press(admin, /^Work Day Totals/);
    await admin.getByRole('button', { name: 'Show Breakdown' }).first().click();
    await topDialog(admin).getByText(wage).first().waitFor();

    await member
      .getByText(/^\$[1-9]/)
      .filter({ visible: true })
      .first()
      .waitFor();
    // Two of her colleagues are at work too.
    await member.getByRole('button', { name: 'Timesheets 1' }).waitFor();
    await expectAccessible(member);
    await member.goto('/employee-planner?employeeId=demo-tomasz');
    await member.getByRole('button', { name: /^Timesheets/ }).waitFor();
    expect(await member.getByText('Tomasz Zielinski').count()).toBe(0);
  });

  test('an admin plans a repeating shift, changes it from a later day and adds a holiday', async () => {
    const [admin, member] = await enterBoth();
    await admin.goto(`/planner?date=${day}`);
    await press(admin, 'Add');
    await choose(admin, 'Add Schedule');
    await press(admin, /^Turn off tips$/i);
    await setTime(admin, /^Start time/, '8', 'AM');
    await setTime(admin, /^End time/, '4', 'PM');
    await repeat(admin);
    await pressInDialog(admin, /END DATE$/);
    await pressInDialog(admin, new RegExp(dayjs(addDays(day, 4)).format('MMMM D,')));
    await pressInDialog(admin, 'Close');
    await pressInDialog(admin, 'Tuesday');
    await pressInDialog(admin, 'Add employees');
    await admin.getByRole('checkbox', { name }).click();
    await admin.keyboard.press('Escape');
    await press(admin, 'Publish');
    await closed(admin);

    await nextDay(admin);
    await openRow(admin, 'Schedule 8:00am - 4:00pm');
    await pressInDialog(admin, 'Edit');
    await choose(admin, 'Edit master schedule');
    await setTime(admin, /^End time/, '2', 'PM');
    await press(admin, 'Publish');
    await press(admin, 'Confirm');
    await closed(admin);

    await admin.getByRole('button', { name: /\d{4}, More$/ }).press('Enter');
    await choose(admin, 'Mark as holiday');
    await admin.getByRole('textbox', { name: 'Holiday name' }).and(admin.locator(':focus')).fill('Founders Day');
    await pressInDialog(admin, 'Save');
    await closed(admin);
    await admin.getByText('Founders Day').waitFor();
    await expectAccessible(admin);

    await member.goto(`/my-hours?initialDate=${day}`);
    await plannerRow(member, 'Schedule 8:00am - 4:00pm').waitFor();
    await nextDay(member);
    await plannerRow(member, 'Schedule 8:00am - 2:00pm').waitFor();
  });
});

test('a link shows its work day, however far down it stands', async () => {
  // Everybody worked then, and nobody had leave.
  const day = addDays(toDay(), -21 - ((weekdayOf(toDay()) + 5) % 7));
  const admin = await demo.enter('olivia', { viewport: PHONE });
  await admin.goto(`/planner?action=work_day_submit&date=${day}&workDay=demo-tomasz-${day}`);
  await expect
    .poll(async () => (await plannerRow(admin, 'Tomasz Zielinski').boundingBox())?.y)
    .toBeLessThan(PHONE.height - 200);
  expect(admin.url()).not.toMatch(/action|date/);
});

test("hours that are entered in a job's planner belong to the job", async () => {
  const admin = await demo.enter('olivia');
  await admin.goto('/job-planner?jobId=demo-wharf&initialDate=2024-03-05');
  await press(admin, 'Add');
  await choose(admin, 'Add Timesheet');
  await topDialog(admin).getByText('Ben Okafor').click();
  await setTime(admin, /Start time/i, '8', 'AM');
  await setTime(admin, /End time/i, '3', 'PM');
  await pressInDialog(admin, 'Submit');
  await press(admin, 'Tuesday, Mar 5, 2024');
  await closed(admin);
  await plannerRow(admin, 'Ben Okafor')
    .getByText(/^7\s?h/)
    .waitFor();
});

test('a clock-in that waits on the device shows after a restart without a connection', async () => {
  const page = await demo.open({ viewport: PHONE });
  let isCut = false;
  await page.routeWebSocket(/./, (socket) => (isCut ? socket.close() : void socket.connectToServer()));
  await signIn(page, 'luca');
  await press(page, /^Timesheets/);
  await page.getByText('You have not recorded work days').first().waitFor({ state: 'attached' });
  isCut = true;
  await page.reload();
  await press(page, 'Add Timesheet');
  await pressInDialog(page, 'Clock In');
  await closed(page);

  await page.reload();
  await press(page, /^Timesheets/);
  await plannerRow(page, 'Luca Moretti').getByText('Offline clock in').waitFor();
  isCut = false;
  await page.reload();
  await press(page, /^Timesheets/);
  await plannerRow(page, 'Luca Moretti').filter({ hasNotText: 'Offline clock in' }).waitFor();
});

test.each([
  ['hannah', PHONE],
  ['jonas', DESKTOP],
])('by keyboard alone, %s hears at %o how the clock stands, and goes on at its button', async (name, viewport) => {
  const page = await demo.enter(name, { viewport });
  const focused = page.locator(':focus');
  await page.getByRole('main').and(focused).waitFor();
  let opener = 'Add Timesheet';
  for (const [action, news, next] of [
    ['Clock In', 'Clocked In', 'Clock Out'],
    ['Start Break', 'On Break', 'Clock Out'],
    ['End Break', 'Clocked In', 'Clock Out'],
    ['Clock Out', 'Clocked Out', 'Add Timesheet'],
  ] as const) {
    await rest(page);
    await button(page, opener).press('Enter');
    await topDialog(page).getByRole('button', { name: action, exact: true }).and(idle(page)).press('Enter');
    await closed(page);
    await page.getByRole('status').filter({ hasText: news }).waitFor({ state: 'attached' });
    await button(page, next).and(focused).waitFor();
    opener = next;
  }
});
