import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { get, goOffline, goOnline, ref, update } from 'firebase/database';
import { vi } from 'vitest';
import { addDays, HOUR_MS, instantOf, MINUTE_MS, toDay } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import type { WorkDayEventFlags } from '@/domain/workDays/formatWorkDay';
import { getWorkDayNotes } from '@/domain/workDays/notes';
import { workDayPaths } from '@/domain/workDays/workDayPaths';
import { ActionTypes } from '@/store/actionTypes';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { clock, openApp, splitting, type TestApp } from './testApp';

const server = await startTestServer();
const { database } = await import('../../../backend/functions/shared/firebase');
afterAll(server.stop);

const soon = (check: () => void | Promise<void>) => vi.waitFor(check, { timeout: 5000, interval: 20 });
const boss = await openApp(server);
const eve = await openApp(server);
let company: Company;

const idOf = (app: TestApp) => app.getState().activeUser.data.id ?? '';
const read = async (app: TestApp, path: string) => (await get(ref(app.database(), path))).val();

beforeAll(async () => {
  await boss.dispatch(boss.account.signUp('boss@work.test', 'correct horse'));
  const pin = idOf(boss);
  company = { pin, owner: pin, name: 'Acme', ...splitting };
  await boss.dispatch(boss.account.addCompany({ pin, owner: pin, name: 'Acme' }));
  boss.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  await boss.dispatch(boss.account.updateCompany(splitting));
  await eve.dispatch(eve.account.signUp('eve@work.test', 'correct horse'));
  const link = await boss.dispatch(boss.account.createCompanyInviteLink(pin));
  await eve.account.acceptCompanyInviteLink({ linkId: link?.uid ?? '', name: 'Eve' });
  eve.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  // She has been there for two months.
  await database.ref(`MembershipGaps/${idOf(eve)}/${pin}/0`).set(instantOf(`${addDays(toDay(), -60)}T00:00:00Z`));
});

const start = async (time: string, more?: Partial<WorkDay>) => {
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), toDay(time), idOf(eve), more);
  const started = clock(fresh, { startingTimer: true }, time);
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  return started;
};
const stop = (started: WorkDay, time: string) =>
  eve.dispatch(eve.workDays.stopWorkDayTimer(clock(started, { endingTimer: true }, time), started));
const stored = async (): Promise<WorkDay[]> =>
  Object.values(await boss.workDays.fetchWorkDays(company.pin, addDays(toDay(), -5), addDays(toDay(), 1)));
const hours = (workDays: readonly WorkDay[]) => workDays.reduce((sum, { duration }) => sum + duration / HOUR_MS, 0);
const ago = (count: number) => new Date(Date.now() - count * HOUR_MS).toISOString();

test('what somebody worked without a connection before a lay-off arrives, and nothing that came after', async () => {
  const { pin } = company;
  const note = (id: string) => ({ id, text: id, assignedEmployees: [] });
  const own = { jobId: 'roof', notes: [note('of Eve')] };
  const deleted = await start(ago(40));
  await stop(deleted, ago(39));
  await soon(async () => expect(hours(await stored())).toBeCloseTo(1, 1));
  const [finished = deleted] = await stored();
  const begun = await start(ago(30));
  await soon(async () => expect(await read(boss, `WorkDayTimers/${pin}/${idOf(eve)}/id`)).toBe(begun.id));
  goOffline(eve.database());
  await eve.dispatch(eve.workDays.updateWorkDay(deleted, { jobId: 'roof' }));
  await eve.dispatch(eve.workDays.updateWorkDay(begun, own));
  await stop({ ...begun, ...own }, ago(26));
  await stop(await start(ago(25)), ago(22));
  const lastShift = await start(ago(2));
  await boss.dispatch(boss.workDays.deleteWorkDay(finished));
  await boss.dispatch(boss.workDays.updateWorkDay(begun, { notes: [note('of the office')] }));
  await update(ref(boss.database()), { [`CompaniesUsers/${pin}/${idOf(eve)}/deleted`]: true });
  await server.idle();
  await stop(lastShift, ago(-3));
  await stop(await start(ago(-4)), ago(-5));
  goOnline(eve.database());
  await soon(async () => expect(hours(await stored())).toBeCloseTo(4 + 3 + 2, 1));
  await server.idle();
  expect(hours(await stored())).toBeCloseTo(4 + 3 + 2, 1);
  // At some hours of the day this shift went over midnight: then both of its halves have the notes.
  const filed = (await stored()).find(({ jobId }) => jobId === 'roof');
  expect(getWorkDayNotes(filed?.notes)).toMatchObject([{ text: 'of Eve' }, { text: 'of the office' }]);
  expect(await read(boss, `WorkDayTimers/${pin}/${idOf(eve)}`)).toBeNull();
});

const span = (from: number, to: number, by = idOf(eve)) => {
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), toDay(ago(from)), by);
  return clock(clock(fresh, { startingTimer: true }, ago(from), by), { endingTimer: true }, ago(to), by);
};

test('late hours are filed once, and none that the company has already', async () => {
  const { pin } = company;
  const handIn = async (...workDays: WorkDay[]) => {
    const late = workDays.map((workDay) => [workDay.id, { workDay, isKnown: false }]);
    await update(ref(eve.database(), `LateHours/${idOf(eve)}/${pin}`), Object.fromEntries(late));
    await server.idle();
    return hours(await stored());
  };
  const before = hours(await stored());
  const entered = span(58, 53, idOf(boss));
  await boss.dispatch(boss.workDays.addWorkDay(entered));
  const late = span(60, 50);
  expect(await handIn(late)).toBeCloseTo(before + 5 + 3, 1);
  expect(await handIn({ ...late, ...span(60, 45), id: late.id })).toBeCloseTo(before + 5 + 3, 1);
  expect(await handIn({ ...late, id: entered.id })).toBeCloseTo(before + 5 + 3, 1);
  expect(await handIn(span(70, 68), span(70, 68), span(70, 68))).toBeCloseTo(before + 5 + 3 + 2, 1);
});

test('hours without times leave the late ones of another job, and those after they were entered', async () => {
  const { pin } = company;
  const before = hours(await stored());
  const enter = (jobId: string, from: number, when: number) => {
    const entered = { jobId, duration: 2 * HOUR_MS, updatedAt: Date.parse(ago(when)) };
    return boss.dispatch(boss.workDays.addWorkDay(buildDefaultWorkDay(pin, idOf(eve), toDay(ago(from)), pin, entered)));
  };
  const handIn = async (workDay: WorkDay) => {
    await update(ref(eve.database(), `LateHours/${idOf(eve)}/${pin}`), { [workDay.id]: { workDay, isKnown: false } });
    await server.idle();
    return hours(await stored());
  };
  await enter('yard', 118, 110);
  expect(await handIn({ ...span(118, 110), jobId: 'roof' })).toBeCloseTo(before + 2 + 8, 1);
  await enter('roof', 108, 104);
  expect(await handIn({ ...span(108, 101), jobId: 'roof' })).toBeCloseTo(before + 2 + 8 + 2 + 3, 1);
  const isWholeMinute = ({ startTime }: WorkDay) => instantOf(startTime) % MINUTE_MS === 0;
  expect((await stored()).every(isWholeMinute)).toBe(true);
  // An unpaid hour lies between the parts of a day that was entered afterwards.
  for (const [from, to] of [
    [98, 93],
    [92, 88],
  ] as const) {
    const part = { ...span(from, to, idOf(boss)), timerStart: null, timerEnd: null, updatedAt: Date.parse(ago(80)) };
    await boss.dispatch(boss.workDays.addWorkDay({ ...part, editHistory: null }));
  }
  expect(await handIn(span(98, 88))).toBeCloseTo(before + 15 + 9, 1);
});

test('a clock whose end arrives later takes no hours from the shifts after it', async () => {
  const { pin } = company;
  const before = hours(await stored());
  const fresh = { ...buildDefaultWorkDay(pin, idOf(eve), toDay(ago(87)), idOf(eve)), id: 'begun' };
  const begun = clock(fresh, { startingTimer: true }, ago(87));
  await database.ref().update(workDayPaths(pin, { stored: [], next: [begun], timers: { [idOf(eve)]: null } }));
  const late = {
    after: { workDay: { ...span(75, 73), id: 'after' }, isKnown: false },
    begun: { workDay: clock(begun, { endingTimer: true }, ago(83)), isKnown: true },
  };
  await update(ref(eve.database(), `LateHours/${idOf(eve)}/${pin}`), late);
  await soon(async () => expect(hours(await stored())).toBeCloseTo(before + 4 + 2, 1));
});

test('what was pressed on another device meanwhile counts for a late clock', async () => {
  const { pin } = company;
  const uid = idOf(eve);
  const press = (workDay: WorkDay, event: WorkDayEventFlags, from: number) => clock(workDay, event, ago(from));
  const begin = (from: number) =>
    press(buildDefaultWorkDay(pin, uid, toDay(ago(from)), uid), { startingTimer: true }, from);
  const fileBeside = async (known: WorkDay, workDay: WorkDay) => {
    const before = hours(await stored());
    await database.ref().update(workDayPaths(pin, { stored: [], next: [known], timers: {} }));
    const late = { [workDay.id]: { workDay, isKnown: known.id === workDay.id } };
    await update(ref(eve.database(), `LateHours/${uid}/${pin}`), late);
    await server.idle();
    return hours(await stored()) - before;
  };
  // She went on with a second device and clocked out there, while the first one ran on.
  const second = press(begin(18), { endingTimer: true }, 16);
  expect(await fileBeside(second, press(begin(20), { endingTimer: true }, 12))).toBeCloseTo(2 + 2, 1);
  // The device that she clocked out on had not heard of her break.
  const begun = begin(10);
  const rested = press(press(begun, { startingLunch: true }, 8), { endingLunch: true }, 7);
  expect(await fileBeside(rested, press(begun, { endingTimer: true }, 5))).toBeCloseTo(5 - 1, 1);
});

test.each([
  ['still runs', 300, undefined, 24],
  ['was ended after it', 400, -1, 48],
  ['was ended days later', 470, 410, 72],
])('a clock that was forgotten before a lay-off and %s counts for a day', async (_, from, to, expected) => {
  const before = hours(await stored());
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), toDay(ago(from)), idOf(eve));
  const started = clock(fresh, { startingTimer: true }, ago(from));
  const workDay = to ? clock(started, { endingTimer: true }, ago(to)) : started;
  await update(ref(eve.database(), `LateHours/${idOf(eve)}/${company.pin}`), {
    [workDay.id]: { workDay, isKnown: false },
  });
  await server.idle();
  const filed = Object.values(
    await boss.workDays.fetchWorkDays(company.pin, addDays(toDay(), -25), addDays(toDay(), 1)),
  );
  expect(hours(filed)).toBeCloseTo(before + expected, 1);
});

test('late hours arrive for 31 days', async () => {
  const [tooLate, inTime] = [span(31 * 24 + 1, 31 * 24), span(31 * 24 - 1, 31 * 24 - 2)];
  const late = [tooLate, inTime].map((workDay) => [workDay.id, { workDay, isKnown: false }]);
  await update(ref(eve.database(), `LateHours/${idOf(eve)}/${company.pin}`), Object.fromEntries(late));
  await server.idle();
  const filed = await boss.workDays.fetchWorkDays(company.pin, addDays(toDay(), -33), addDays(toDay(), -29));
  expect(hours(Object.values(filed))).toBeCloseTo(1, 1);
});

test('late hours count all runs of a day without times, and those of which an earlier release noted no presses', async () => {
  const before = hours(await stored());
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), toDay(ago(66)), idOf(eve));
  const press = (workDay: WorkDay, event: WorkDayEventFlags, from: number) =>
    clock(workDay, event, ago(from), idOf(eve), {});
  const morning = press(press(fresh, { startingTimer: true }, 66), { endingTimer: true }, 65);
  const twice = press(press(morning, { startingTimer: true }, 64), { endingTimer: true }, 62);
  const [entry] = span(48, 44).editHistory ?? [];
  const unnoted = { ...span(48, 44), lunchTime: '60', editHistory: [{ ...entry, event: null, clock: null }] };
  const late = [twice, unnoted].map((workDay) => [workDay.id, { workDay, isKnown: false }]);
  await update(ref(eve.database(), `LateHours/${idOf(eve)}/${company.pin}`), Object.fromEntries(late));
  await server.idle();
  expect(hours(await stored())).toBeCloseTo(before + 1 + 2 + (4 - 1), 1);
});

test('late hours that cannot be filed keep no others from it', async () => {
  const before = hours(await stored());
  const broken = { ...span(80, 79), id: 'a', breaks: { 5: { duration: 1 } } };
  const late = { a: { workDay: broken, isKnown: false }, b: { workDay: { ...span(78, 76), id: 'b' }, isKnown: false } };
  await database.ref(`LateHours/${idOf(eve)}/${company.pin}`).set(late);
  await soon(async () => expect(hours(await stored())).toBeCloseTo(before + 2, 1));
});

test('photos and addresses follow, also where the hours had arrived before the lay-off', async () => {
  const { pin } = company;
  const membership = `CompaniesUsers/${pin}/${idOf(eve)}/deleted`;
  await update(ref(boss.database()), { [membership]: null });
  await server.idle();
  let deliver = () => {};
  const isReady = new Promise<void>((resolve) => (deliver = resolve));
  const photos = createServer(async (_, answer) => {
    await isReady;
    answer.writeHead(200, { 'content-type': 'image/png' }).end('photo');
  });
  await once(photos.listen(0, '127.0.0.1'), 'listening');
  const url = `http://127.0.0.1:${(photos.address() as AddressInfo).port}`;
  const clockFrom = async (from: number) => {
    const startPosition = { latitude: 52.5, longitude: 13.4 };
    const clockInPhotoLocal = { url, width: 8, height: 8 };
    const started = await start(ago(from), { startPosition, clockInPhotoLocal });
    await stop(started, ago(from - 1));
    return started.id;
  };
  const known = await clockFrom(34);
  const filed = async (id: string) =>
    (await stored()).filter((record) => (record.overnightShiftId ?? record.id) === id && record.duration > 0);
  await soon(async () => expect(await filed(known)).not.toEqual([]));
  goOffline(eve.database());
  const late = await clockFrom(32);
  await update(ref(boss.database()), { [membership]: true });
  await server.idle();
  goOnline(eve.database());
  await soon(async () => expect(await filed(late)).not.toEqual([]));
  deliver();
  const clockInPhoto = { url: expect.stringMatching(/^http.*Media/), width: 8, height: 8 };
  for (const id of [known, late]) {
    const expected = expect.objectContaining({ clockInPhoto, startLocation: '52.50000, 13.40000' });
    await soon(async () => expect(await filed(id)).toContainEqual(expected));
  }
  await soon(async () => expect(await eve.workDays.getClockInCache().getCacheAsync()).toEqual({}));
  photos.close();

  // Nobody who has left puts another photo in the place of one that the company has.
  const other = { ...span(34, 33), id: 'other', clockInPhoto: { url: 'https://other', width: 8, height: 8 } };
  await update(ref(eve.database(), `LateHours/${idOf(eve)}/${pin}`), {
    other: { workDay: other, isKnown: true, foundFor: known },
  });
  await server.idle();
  expect(await filed(known)).toContainEqual(expect.objectContaining({ clockInPhoto }));
});

test('who was laid off files no hours of before they had joined', async () => {
  const { pin } = company;
  const dave = await openApp(server);
  await dave.dispatch(dave.account.signUp('dave@work.test', 'correct horse'));
  const link = await boss.dispatch(boss.account.createCompanyInviteLink(pin));
  await dave.account.acceptCompanyInviteLink({ linkId: link?.uid ?? '', name: 'Dave' });
  await update(ref(boss.database()), { [`CompaniesUsers/${pin}/${idOf(dave)}/deleted`]: true });
  await server.idle();
  const before = hours(await stored());
  const workDay = { ...span(90, 82, idOf(dave)), employeeID: idOf(dave), submittedBy: idOf(dave) };
  await update(ref(dave.database(), `LateHours/${idOf(dave)}/${pin}`), {
    [workDay.id]: { workDay, isKnown: false },
  });
  await server.idle();
  expect(hours(await stored())).toBe(before);
});
