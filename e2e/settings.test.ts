import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline, ref, update } from 'firebase/database';
import type { Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { DEFAULT_OVERTIME_SETTINGS } from '@/domain/company/defaults';
import { authentication } from '@/services/firebase/auth';
import { database, readValue } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { OWNER, PASSWORD } from '../backend/seed/people';
import { expectAccessible } from './accessibility';
import { DESKTOP, PHONE, press, setUpDemo, signIn } from './demo';
import { button, closed, pressInDialog, shown } from './steps';

const demo = setUpDemo();
vi.setConfig({ testTimeout: 180_000 });

const COMPANY = `Companies/${OWNER.uid}`;
const AT_SITE = {
  geolocation: { latitude: 45.52, longitude: -122.68 },
  permissions: ['geolocation'],
  timezoneId: 'UTC',
};
const store = (values: object) => update(ref(database(), COMPANY), values);

beforeAll(async () => {
  setServer({ url: demo.url });
  await signInWithEmailAndPassword(authentication(), OWNER.email, PASSWORD);
});
beforeEach(() =>
  store({
    payPeriod: 'twiceMonthly',
    cutOffs: [15, 'LAST_DAY'],
    overtimeSettings: { ...DEFAULT_OVERTIME_SETTINGS, enabled: true },
    shiftPremiums: null,
    minimumStartTime: null,
    splitOvernightShifts: true,
    quarterHourRounding: false,
    jobRequired: false,
    restrictTimesheetEditing: false,
    locationEnabled: false,
    photoClockIn: false,
  }),
);
afterAll(() => goOffline(database()));

const tick = (page: Page, block: string) =>
  page.getByRole('group', { name: block }).getByRole('checkbox').first().click();

// Mondays and Tuesdays long before the demo company's hours begin.
test.each([
  { layout: 'desktop', viewport: DESKTOP, monday: '2024-03-04', tuesday: '2024-03-05' },
  { layout: 'phone', viewport: PHONE, monday: '2024-06-03', tuesday: '2024-06-04' },
])(
  "on a $layout, a member's open planner and editor follow the owner's settings",
  async ({ viewport, monday, tuesday }) => {
    const member = await demo.open({ ...AT_SITE, viewport });
    await member.clock.setSystemTime(new Date(`${monday}T18:00Z`));
    const [owner] = await Promise.all([demo.enter('olivia', { viewport }), signIn(member, 'ben')]);
    await enterShift(member);
    await member.clock.setSystemTime(new Date(`${tuesday}T18:00Z`));
    await member.goto(`/my-hours?date=${tuesday}`);
    await enterShift(member);
    await shown(member, '$476.00');

    await owner.goto('/payroll-settings');
    await press(owner, 'Daily');
    await owner.getByRole('textbox', { name: 'Wage increase' }).fill('1,5');
    await press(owner, 'Add shift premium');
    await owner.getByRole('textbox', { name: 'Percent increase' }).fill('10');
    await press(owner, 'On days');
    await owner.getByRole('group', { name: 'Shift premiums' }).getByRole('button', { name: 'Tuesday' }).click();
    await expectAccessible(owner);
    await store({ splitOvernightShifts: false });
    await save(owner);
    // One hour at $14 more, and Tuesday's hours at $2.80 more.
    await shown(member, '$513.80');
    expect(await readValue(`${COMPANY}/splitOvernightShifts`)).toBe(false);

    await owner.goto('/company-settings');
    await press(owner, /^Pay Period/);
    await press(owner, 'Weekly');
    await owner.getByRole('combobox').selectOption({ label: 'Monday' });
    await expectAccessible(owner);
    await press(owner, 'Confirm');
    await closed(owner);
    await expectAccessible(owner);
    await save(owner);
    await shown(member, '$268.80');

    await owner.goto('/time-clock-settings');
    for (const block of ['Require Job', 'Quarter hour rounding', 'Minimum start time']) await tick(owner, block);
    await expectAccessible(owner);
    await save(owner);
    await press(member, 'Add Timesheet');
    await pickTime(member, /^Start time/);
    await button(member, 'Start time, 8:00am').waitFor();
    await pickTime(member, /^End time/, '20');
    await button(member, /^End time, \d+:15pm/).waitFor();
    await press(member, 'Submit');
    await shown(member, 'Incomplete Work Day');
    await press(member, /^OK$/i);

    await owner.goto('/time-clock-settings');
    for (const block of ['GPS Clock in & out', 'Photo Time Clock', 'Restrict Timesheet Editing'])
      await tick(owner, block);
    await save(owner);
    await button(member, /^Start time/).waitFor({ state: 'detached' });
    await press(member, 'Job');
    await press(member, /Wharf Street 18/);
    await member.getByRole('dialog').locator('img[src*=staticmap]').waitFor({ state: 'attached' });
    await member.getByRole('dialog').getByRole('button', { name: 'Clock In', exact: true }).click();
    await Promise.all([member.waitForEvent('filechooser'), press(member, 'Continue')]);
  },
);

test('whoever leaves the form while its clock-in waits for the position is asked, and is clocked in', async () => {
  await store({ locationEnabled: true });
  const member = await demo.open({ ...AT_SITE, viewport: PHONE });
  await member.addInitScript(() => {
    const { geolocation } = navigator;
    const find = geolocation.getCurrentPosition.bind(geolocation);
    geolocation.getCurrentPosition = (...search) => void setTimeout(() => find(...search), 4000);
  });
  await member.reload();
  await signIn(member, 'ben');
  await press(member, 'Add Timesheet');
  await pressInDialog(member, 'Clock In');
  await shown(member, 'Finding location. Please wait.');
  await press(member, 'Close');
  await press(member, 'Save');
  await closed(member);
  await expect.poll(() => readValue(`WorkDayTimers/${OWNER.uid}/demo-ben/startPosition/latitude`)).toBe(45.52);
});

async function save(page: Page): Promise<void> {
  await press(page, 'Save');
  await shown(page, 'Company updated successfully');
}

/** From 7:00 to 15:30. */
async function enterShift(page: Page): Promise<void> {
  await press(page, 'Add Timesheet');
  await pickTime(page, /^Start time/);
  await pickTime(page, /^End time/, '30');
  await press(page, 'Submit');
  await closed(page);
}

/** Takes the time that the picker offers, with other minutes if they are given. */
async function pickTime(page: Page, field: RegExp, minutes?: string): Promise<void> {
  await press(page, field);
  if (minutes) {
    const [toKeyboard, typed] = [button(page, 'Keyboard'), page.getByRole('textbox', { name: 'Minutes' }).last()];
    await toKeyboard.or(typed).first().waitFor();
    if (await toKeyboard.isVisible()) await toKeyboard.click();
    await typed.fill(minutes);
  }
  await press(page, 'Confirm');
  await button(page, 'Confirm').waitFor({ state: 'detached' });
}
