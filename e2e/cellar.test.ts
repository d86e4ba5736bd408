import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline } from 'firebase/database';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { daysOf } from '@/features/workdays/references';
import { authentication } from '@/services/firebase/auth';
import { database, readValue } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { OWNER, PASSWORD } from '../backend/seed/people';
import { PHONE, press, setUpDemo, signIn } from './demo';
import { closed, plannerRow, pressApart, pressInDialog } from './steps';

const demo = setUpDemo();
const DAY = '2024-03-05';
const at = (clock: string) => new Date(`${DAY}T${clock}:00Z`);

beforeAll(async () => {
  setServer({ url: demo.url });
  await signInWithEmailAndPassword(authentication(), OWNER.email, PASSWORD);
});
afterAll(() => goOffline(database()));

async function stored(employeeId: string): Promise<WorkDay[]> {
  const days = await readValue<Record<string, WorkDay>>(daysOf(`WorkDaysMaster/${OWNER.uid}`, DAY, DAY));
  return Object.values(days ?? {}).filter(({ employeeID }) => employeeID === employeeId);
}

test('whoever closes the page and opens it anew without a connection clocks out, and the hours arrive', async () => {
  const first = await demo.open({ viewport: PHONE, timezoneId: 'UTC' });
  const context = first.context();
  await context.clock.setSystemTime(at('08:00'));
  await signIn(first, 'ben');
  await press(first, 'Add Timesheet');
  await pressInDialog(first, 'Clock In');
  await closed(first);
  // The browser keeps the app once it is shown.
  await expect.poll(() => first.evaluate("caches.match('/').then(Boolean)")).toBe(true);
  await first.close();

  await context.setOffline(true);
  await context.clock.setSystemTime(at('12:00'));
  const cellar = await context.newPage();
  await cellar.goto('/');
  await pressApart(cellar, 'Clock Out');
  await pressInDialog(cellar, 'Clock Out');
  await closed(cellar);
  await cellar.reload();
  await cellar.getByRole('button', { name: 'Add Timesheet' }).waitFor();
  await cellar.close();

  await context.setOffline(false);
  await (await context.newPage()).goto('/');
  await expect.poll(() => stored('demo-ben')).toMatchObject([{ duration: 4 * HOUR_MS }]);
  const office = await demo.enter('olivia');
  await office.goto(`/planner?date=${DAY}`);
  await press(office, /^Timesheets/);
  await plannerRow(office, 'Ben Okafor').getByText('4h').first().waitFor();
});

test('whose shift a foreman without a signal had ended earlier reads once what counts, also when she opens the app only later', async () => {
  const arrive = async (name: string) => {
    const page = await demo.open({ viewport: PHONE, timezoneId: 'UTC' });
    await page.context().clock.setSystemTime(at('07:00'));
    await signIn(page, name);
    return page;
  };
  const clockOut = async (page: Page, time: string) => {
    await page.context().clock.setSystemTime(at(time));
    await pressApart(page, 'Clock Out');
    await pressInDialog(page, 'Clock Out');
    await closed(page);
  };
  const [phone, foreman] = [await arrive('priya'), await arrive('marcus')];
  await press(phone, 'Add Timesheet');
  await pressInDialog(phone, 'Clock In');
  await closed(phone);
  await foreman.goto('/employee-planner?employeeId=demo-priya');
  await foreman.getByRole('button', { name: 'Clock Out' }).waitFor();
  await foreman.context().setOffline(true);
  await clockOut(foreman, '15:00');
  await clockOut(phone, '16:30');
  await expect.poll(() => stored('demo-priya')).toMatchObject([{ duration: 9.5 * HOUR_MS }]);
  const context = phone.context();
  await phone.close();
  await foreman.context().setOffline(false);
  await foreman.getByText('The earlier end counts, so it has 8h.').waitFor();

  const later = await context.newPage();
  await later.goto('/');
  const notice = later.getByRole('alertdialog').getByText('Mar 5 has 8h now, 1h 30m less than before');
  await notice.waitFor();
  await later.reload();
  await notice.waitFor();
  await press(later, /^OK$/i);
  await closed(later);
  for (const page of [later, await arrive('priya')]) {
    await page.goto('/notifications');
    await page.getByText('Mar 5 has 8h now, 1h 30m less than before').waitFor();
    expect(await page.getByRole('alertdialog').count()).toBe(0);
  }
});
