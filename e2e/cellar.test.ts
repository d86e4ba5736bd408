import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline } from 'firebase/database';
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
  const stored = async () => {
    const days = await readValue<Record<string, WorkDay>>(daysOf(`WorkDaysMaster/${OWNER.uid}`, DAY, DAY));
    return Object.values(days ?? {}).filter(({ employeeID }) => employeeID === 'demo-ben');
  };
  await expect.poll(stored).toMatchObject([{ duration: 4 * HOUR_MS }]);
  const office = await demo.enter('olivia');
  await office.goto(`/planner?date=${DAY}`);
  await press(office, /^Timesheets/);
  await plannerRow(office, 'Ben Okafor').getByText('4h').first().waitFor();
});
