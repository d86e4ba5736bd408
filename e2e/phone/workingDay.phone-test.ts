import { execFileSync } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import type * as ReactNative from 'react-native';
import { Platform } from 'react-native';
import type { WorkDay } from '@/domain/records/workDay';
import type * as FileStorage from '@/services/files/fileStorage';
import type * as FileStorageRead from '@/services/files/fileStorageRead';
import { OWNER, PASSWORD } from '../../backend/seed/people';
import { startSystem } from '../system';
import { openApp, type OpenApp } from './app';
import { createPhone, setOnline } from './phone';

jest.setTimeout(400_000);

let system: Awaited<ReturnType<typeof startSystem>>;
beforeAll(async () => void (system = await startSystem({ demo: true })));
afterAll(() => system.stop());
// The line fails on purpose, which the databases' libraries tell at length.
beforeEach(() => {
  jest.spyOn(console, 'warn').mockReturnValue();
  jest.spyOn(console, 'error').mockReturnValue();
});

/** A record as the server has it, read or changed from a program of its own. */
function atOffice<Stored>(path: string, changes?: object): Stored {
  const call = ['--import', 'tsx', 'e2e/phone/office.ts', new URL(system.url).port, path];
  return JSON.parse(execFileSync(process.execPath, changes ? [...call, JSON.stringify(changes)] : call).toString());
}

test('a day on the site arrives whole, though the line fails and the system ends the app in the middle of it', async () => {
  atOffice(`Companies/${OWNER.uid}`, { locationEnabled: true, photoClockIn: true });
  const phone = createPhone(Platform.OS === 'ios' ? 'ios' : 'android');
  const waiting = (): WorkDay[] =>
    [...phone.storage].flatMap(([key, text]) => (key.startsWith('OfflineClockIn-Cache/') ? JSON.parse(text) : []));
  let app = openApp(phone, system.url);
  await signIn(app);
  await clock(app, 'Add Timesheet', 'Clock In');
  await app.press('Continue');
  await app.until(() => expect(waiting()[0]).toMatchObject({ clockInPhoto: {}, unprepared: false }));
  const { AccessibilityInfo }: typeof ReactNative = require('react-native');
  await app.until(() => expect(AccessibilityInfo.announceForAccessibility).toHaveBeenCalledWith('Clocked In'));

  setOnline(phone, false);
  const [{ id }] = waiting() as [WorkDay];
  const path = `WorkDaysMaster/${OWNER.uid}/${id}`;
  atOffice(path, { jobId: 'demo-gym' });
  await clock(app, 'Clock Out', 'Start Break');
  await app.until(() => expect(waiting()[0]).toHaveProperty('offline', true));
  app.kill();

  app = openApp(phone, system.url);
  await clock(app, 'Clock Out', 'End Break');
  await app.until(() => expect(waiting()[0]?.breaks?.[0]?.endTime).toBeTruthy());
  await clock(app, 'Clock Out', 'Clock Out');
  await app.until(() => expect(waiting()[0]?.endTime).toBeTruthy());
  const [{ breaks }] = waiting() as [WorkDay];

  setOnline(phone, true);
  await app.until(() => expect(waiting()).toEqual([]));
  app.kill();
  const stored = atOffice<WorkDay>(path);
  expect(stored).toMatchObject({
    jobId: 'demo-gym',
    startPosition: phone.position,
    endPosition: phone.position,
    endTime: expect.any(String),
    clockInPhoto: { url: expect.stringContaining('http') },
    breaks: [expect.objectContaining({ endTime: breaks?.[0]?.endTime })],
  });
  expect(stored).not.toHaveProperty('startDate');
});

test('a film that is larger than the memory of the app arrives whole, though the line breaks on the way', async () => {
  const phone = createPhone(Platform.OS === 'ios' ? 'ios' : 'android');
  const app = openApp(phone, system.url);
  const { uploadFileWithProgress }: typeof FileStorage = require('@/services/files/fileStorage');
  const { readFile }: typeof FileStorageRead = require('@/services/files/fileStorageRead');
  await signIn(app);
  const path = 'file:///cache/film.mp4';
  const film = Buffer.alloc(60 * 1024 * 1024, randomBytes(1024 * 1024 + 1));
  phone.files.set(path, film);

  let wasCut = false;
  const { downloadUrl } = await uploadFileWithProgress({ path, folder: 'ChatMedia' }, (task) =>
    task.on('state_changed', ({ bytesTransferred }) => {
      if (wasCut || bytesTransferred < film.length / 4) return;
      wasCut = true;
      // In the middle of the next piece.
      setTimeout(() => setOnline(phone, false), 100);
      setTimeout(() => setOnline(phone, true), 600);
    }),
  );
  const stored = await readFile(downloadUrl);
  app.kill();
  expect(wasCut).toBe(true);
  expect(film.equals(Buffer.from(await stored.arrayBuffer()))).toBe(true);
  expect([...phone.files.keys()]).toEqual([path]);
});

async function signIn(app: OpenApp): Promise<void> {
  await app.press('Continue with Email');
  await app.enter('username-input', 'grace@northside.test');
  await app.enter('password-input', PASSWORD);
  await app.press('Northside Roofing');
  await app.press('Enter company');
}

/** Opens the running day, or a new one, and presses a button of the clock once the position is there. */
async function clock(app: OpenApp, opener: string, event: string): Promise<void> {
  await app.until(() => expect(app.screen.queryByText('Add Notes')).toBeNull());
  await app.pressIcon(opener);
  await app.see('Add Notes');
  await app.layOut();
  await app.until(() => expect(app.screen.queryAllByLabelText(/^Finding location/)).toEqual([]));
  // Nobody is quicker than the sheet comes up.
  await new Promise((resolve) => setTimeout(resolve, 500));
  await app.press(event);
}
