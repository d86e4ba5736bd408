import { readdirSync } from 'node:fs';
import { signInWithEmailAndPassword } from 'firebase/auth';
import { goOffline } from 'firebase/database';
import { test } from 'vitest';
import { authentication } from '@/services/firebase/auth';
import { database, readValue } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { OWNER, PASSWORD } from '../../backend/seed/people';
import { DESKTOP, PHONE } from '../demo';
import { slowLine } from '../slowLine';
import { startSystem } from '../system';
import { openSafari, type Safari } from './driver';

const isThere = Boolean(process.env.SAFARI);
/** At once, since each waits for its browser most of the time. */
const journey = test.skipIf(!isThere).concurrent;
let system: Awaited<ReturnType<typeof startSystem>>;

beforeAll(async () => {
  if (!isThere) return;
  system = await startSystem({ demo: true });
  setServer({ url: system.url });
  await signInWithEmailAndPassword(authentication(), OWNER.email, PASSWORD);
});
afterAll(async () => {
  if (!isThere) return;
  goOffline(database());
  await system.stop();
});

async function signIn(safari: Safari, url: string, name: string): Promise<void> {
  await safari.goto(url);
  await safari.press('Continue with Email');
  await safari.press('username-input');
  await safari.enter(`${name}@northside.test`);
  await safari.press('password-input');
  await safari.enter(PASSWORD);
  await safari.press('Northside Roofing');
}

/** Begins a write to the chats' database that lasts as long as the page. */
const WRITE = `
  indexedDB.databases().then((all) => {
    const { name } = all.find(({ name }) => name.startsWith('firestore'));
    indexedDB.open(name).onsuccess = ({ target: { result } }) => {
      const table = result.transaction([...result.objectStoreNames], 'readwrite').objectStore('owner');
      const goOn = () => {
        table.count().onsuccess = goOn;
        window.isWriting = true;
      };
      goOn();
    };
  });`;

/** Leaves the page in the midst of a write, and opens the address again in the same tab. */
async function comeBack(safari: Safari, url: string): Promise<void> {
  await safari.run(WRITE);
  await safari.until(() => safari.run('return window.isWriting'), 'a write');
  await safari.goto(url);
}

/** Looks up another page, and goes back to what was left, which then loads anew. */
async function glanceAway(safari: Safari): Promise<void> {
  await safari.run('window.isLeft = true');
  await safari.goto(`${system.url}/outbox`);
  await safari.back();
  await safari.until(() => safari.run('return !window.isLeft'), 'the page that it left');
}

const MESSAGE = 'Tie everything down';

journey("a crew member's day in Safari, which ends without a connection", async ({ expect, onTestFinished }) => {
  const port = Number(new URL(system.url).port);
  const line = await slowLine(port, 0);
  const url = `http://${line.address}:${port}/`;
  const safari = await openSafari(PHONE);
  onTestFinished(safari.close);
  await signIn(safari, url, 'ben');
  await safari.press('Enter company');
  await safari.press('Add Timesheet');
  await safari.press('Clock In');
  const timer = `WorkDayTimers/${OWNER.uid}/demo-ben`;
  await expect.poll(() => readValue(timer)).toBeTruthy();

  await comeBack(safari, url);
  await safari.press('Chat');
  await safari.shown(MESSAGE);
  await safari.reload();
  await safari.shown(MESSAGE);
  await glanceAway(safari);
  await safari.press('My Hours');

  await safari.find('Clock Out');
  line.close();
  await safari.press('Clock Out');
  await safari.press('Clock Out');
  await safari.shown('Offline clock in');
  expect(await readValue(timer)).toBeTruthy();
  const mended = await slowLine(port, 0);
  await expect.poll(() => readValue(timer)).toBeNull();
  mended.close();
});

journey("an office's morning in Safari", async ({ expect, onTestFinished }) => {
  const safari = await openSafari(DESKTOP);
  onTestFinished(safari.close);
  await signIn(safari, system.url, 'olivia');
  await safari.press('Timesheets');
  await safari.shown('Ben Okafor');
  await comeBack(safari, system.url);
  await safari.press('Pay Day');
  await safari.press('Prev');
  await safari.press('Mark Paid');
  await safari.find('Paid');
  await safari.reload();

  await safari.press('Chat');
  await safari.shown(MESSAGE);
  await safari.press('Your message');
  await safari.enter('All tied down?');
  await glanceAway(safari);
  await safari.shown('All tied down?');

  await safari.press('Employees');
  await safari.press('Add Employee');
  await safari.press('Copy invite link');
  await safari.shown('Link copied');

  await comeBack(safari, system.url);
  await safari.press('Export Timesheets');
  await safari.press('Export Report');
  await safari.press('Download File');
  await expect.poll(() => readdirSync(safari.home)).toContainEqual(expect.stringMatching(/^Timesheets.*\.pdf$/));
});
