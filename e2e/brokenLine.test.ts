import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline, ref, update } from 'firebase/database';
import { expect } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { daysOf } from '@/features/workdays/references';
import { authentication } from '@/services/firebase/auth';
import { database, readValue } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { OWNER, PASSWORD } from '../backend/seed/people';
import { PHONE, press, setUpDemo, signIn } from './demo';
import { type Loss, openLine } from './line';
import { closed, pressApart, pressInDialog } from './steps';

const demo = setUpDemo();
const PIN = OWNER.uid;
const DAY = '2024-03-05';
const at = (clock: string) => new Date(`${DAY}T${clock}:00Z`);

beforeAll(async () => {
  setServer({ url: demo.url });
  await signInWithEmailAndPassword(authentication(), OWNER.email, PASSWORD);
  await update(ref(database(), `Companies/${PIN}`), { minimumStartTime: { hours: 7, minutes: 0 } });
});
afterAll(() => goOffline(database()));

/** Keeps every text that the person's row has from now on. */
const watch = (name: string) => `
  window.texts = new Set();
  const look = () => texts.add(document.querySelector('[role=group][aria-label="${name}"]')?.innerText);
  look();
  new MutationObserver(look).observe(document.body, { childList: true, subtree: true, characterData: true });`;

/** Works from 7 to 16, and clocks out without a signal. The slow line to which the phone comes back may break off once more. */
async function work(name: string, loss?: Loss): Promise<string[]> {
  const account = name.replace(/ .*/, '').toLowerCase();
  const page = await demo.open({ viewport: PHONE, timezoneId: 'UTC' });
  const line = await openLine(page);
  const setSignal = (isThere: boolean) => page.context().setOffline(!isThere);
  await page.clock.setSystemTime(at('07:00'));
  await signIn(page, account);
  await press(page, 'Add Timesheet');
  await pressInDialog(page, 'Clock In');
  await closed(page);
  await expect.poll(() => readValue(`WorkDayTimers/${PIN}/demo-${account}`)).toBeTruthy();

  await setSignal(false);
  await line.cut();
  await page.clock.setSystemTime(at('16:00'));
  await pressApart(page, 'Clock Out');
  await pressInDialog(page, 'Clock Out');
  await closed(page);
  const waiting = page.getByText('Offline clock in');
  await waiting.waitFor();
  await page.evaluate(watch(name));

  line.delay = 300;
  if (loss) {
    const lost = line.lose(loss);
    await setSignal(true);
    await lost;
    // The phone does not know yet that it has arrived.
    expect(await waiting.isVisible()).toBe(true);
    await setSignal(false);
  }
  line.mend();
  await setSignal(true);
  const unsent = "Object.keys(localStorage).filter((key) => key.startsWith('OfflineClockIn-Cache/'))";
  await expect.poll(() => page.evaluate(unsent)).toEqual([]);
  // For what the server had answered before.
  await page.waitForTimeout(1000);
  return page.evaluate<string[]>('[...texts]');
}

test('a shift that was ended without a signal never runs again, wherever the line breaks off while it comes back', async () => {
  const texts = await Promise.all([
    work('Ben Okafor'),
    work('Priya Nair', 'connection'),
    work('Luca Moretti', 'read'),
    work('Aisha Karim', 'write'),
    work('Grace Mbeki', 'answer'),
  ]);
  for (const text of texts.flat()) expect(text).toMatch(/7:00 am[^]*4:00 pm/);
  const stored = await readValue<Record<string, WorkDay>>(daysOf(`WorkDaysMaster/${PIN}`, DAY, DAY));
  expect(Object.values(stored ?? {}).map(({ duration }) => duration / HOUR_MS)).toEqual([9, 9, 9, 9, 9]);
});
