import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { get, goOffline, goOnline, onValue, ref, update } from 'firebase/database';
import { doc, getDoc, setDoc } from 'firebase/firestore';
import { vi } from 'vitest';
import { HOUR_MS, toDay } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { Holiday } from '@/domain/records/holiday';
import { pause } from '@/domain/utils/pause';
import type { WorkDay } from '@/domain/records/workDay';
import { formatDateRange } from '@/domain/utils/format';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { joinOvernightShift } from '@/domain/workDays/joinOvernightShift';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { ActionTypes } from '@/store/actionTypes';
import { getWorkDaysDailyCache } from '@/store/selectors/getters';
import { TIME_LIMIT } from '@/services/server/withTimeLimit';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { clock, createDevice, openApp, splitting, type TestApp } from './testApp';

const server = await startTestServer();
afterAll(server.stop);

const soon = (check: () => void | Promise<void>) => vi.waitFor(check, { timeout: 5000, interval: 20 });
const DAY = '2024-03-05';
const NEXT_DAY = '2024-03-06';
const week = { start: '2024-03-03', end: '2024-03-09' };
const at = (time: string, day = DAY) => `${day}T${time}:00Z`;

const boss = await openApp(server);
const eve = await openApp(server);
const cal = await openApp(server);
let pin: string;
let company: Company;

const idOf = (app: TestApp) => app.getState().activeUser.data.id ?? '';
const read = async (app: TestApp, path: string) => (await get(ref(app.database(), path))).val();
const dayOf = (app: TestApp, day: string) => app.getState().workDays.dailyCache.get(day) ?? [];
const hours = (workDays: readonly WorkDay[]) => workDays.map(({ duration }) => duration / HOUR_MS).sort();

async function join(app: TestApp, name: string) {
  await app.dispatch(app.account.signUp(`${name}@work.test`, 'correct horse'));
  const link = await boss.dispatch(boss.account.createCompanyInviteLink(pin));
  await app.account.acceptCompanyInviteLink({ linkId: link?.uid ?? '', name });
  app.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
}

/** Pays Eve, and shows on the device of the boss. */
async function declareHoliday(date: string) {
  const statPay = [{ employeeId: idOf(eve), hours: '8' }];
  const holiday: Holiday = { date, title: 'Town day', percentIncrease: 1, statPay, paid: { cal: '2024-03-01' } };
  const place = doc(boss.firestore(), `CompanyHolidays/${pin}/Holidays/${date}`);
  await setDoc(place, holiday);
  const dateRange = { start: date, end: date };
  boss.dispatch({ type: ActionTypes.GET_HOLIDAYS_SUCCESS, holidays: [[date, holiday]], dateRange });
  return place;
}

beforeAll(async () => {
  await boss.dispatch(boss.account.signUp('boss@work.test', 'correct horse'));
  pin = idOf(boss);
  company = { pin, owner: pin, name: 'Acme', ...splitting };
  await boss.dispatch(boss.account.addCompany({ pin, owner: pin, name: 'Acme' }));
  boss.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  await boss.dispatch(boss.account.updateCompany(splitting));
  await join(eve, 'eve');
  await join(cal, 'cal');
});

test('a night shift clocked offline reaches the admin, who corrects and pays it; colleagues see nothing', async () => {
  const { submitWorkDayTimer, startStopLunch, stopWorkDayTimer, getClockInCache } = eve.workDays;
  boss.dispatch(boss.workDays.loadWorkDays(DAY, false, true));
  boss.dispatch(boss.workDays.loadWorkDays(NEXT_DAY, false, true));
  const running = vi.fn();
  getClockInCache().listenToWorkDayTimer(pin, idOf(eve), running);

  goOffline(eve.database());
  const fresh = buildDefaultWorkDay(pin, idOf(eve), DAY, idOf(eve), { jobId: 'roof' });
  const started = clock(fresh, { startingTimer: true }, at('20:00'));
  await eve.dispatch(submitWorkDayTimer(started));
  expect(eve.getState().workDays).toMatchObject({
    workDayStartTimerSuccess: { id: fresh.id },
    workDayStartTimerError: null,
  });
  expect(running).toHaveBeenLastCalledWith(expect.objectContaining({ id: fresh.id, offline: true }));
  const onBreak = clock(started, { startingLunch: true }, at('23:30'));
  await eve.dispatch(startStopLunch(onBreak, started));
  const back = clock(onBreak, { endingLunch: true }, at('00:30', NEXT_DAY));
  await eve.dispatch(startStopLunch(back, onBreak));
  const ended = clock(back, { endingTimer: true }, at('04:00', NEXT_DAY));
  await eve.dispatch(stopWorkDayTimer(ended, back));
  expect(running).toHaveBeenLastCalledWith(null);
  expect(hours(dayOf(eve, DAY))).toEqual([3.5]);
  expect(hours(dayOf(eve, NEXT_DAY))).toEqual([3.5]);
  expect(dayOf(boss, DAY)).toEqual([]);

  goOnline(eve.database());
  await soon(() => expect(hours([...dayOf(boss, DAY), ...dayOf(boss, NEXT_DAY)])).toEqual([3.5, 3.5]));
  // What the device showed before is what is stored.
  expect(dayOf(eve, DAY)[0]?.id).toBe(dayOf(boss, DAY)[0]?.id);
  await soon(async () => expect(await getClockInCache().getCacheAsync()).toEqual({}));

  // Notes of one half leave the hours of the other alone.
  const [half] = dayOf(boss, DAY);
  if (!half) throw new Error('There is no first half.');
  await boss.dispatch(boss.workDays.editWorkDay({ ...half, notes: [{ id: 'n', text: 'Late' }] }, half));
  await soon(() => expect(dayOf(boss, DAY)[0]?.notes).toHaveLength(1));
  expect(hours(dayOf(boss, NEXT_DAY))).toEqual([3.5]);

  const holiday = await declareHoliday(DAY);
  const listed = [...dayOf(boss, DAY), ...dayOf(boss, NEXT_DAY), { ...half, id: 'deleted' }];
  await boss.dispatch(boss.workDays.payWorkDays(listed, idOf(eve), week, true));
  await soon(() =>
    expect([...dayOf(boss, DAY), ...dayOf(boss, NEXT_DAY)].map(({ paid }) => paid)).toEqual([toDay(), toDay()]),
  );
  await soon(async () =>
    expect((await getDoc(holiday)).get('paid')).toEqual({ cal: '2024-03-01', [idOf(eve)]: toDay() }),
  );
  expect(await read(boss, `WorkDaysMaster/${pin}/deleted`)).toBeNull();

  for (const path of [
    `WorkDaysMaster/${pin}/${half.id}`,
    `WorkDays/${pin}/${idOf(eve)}`,
    `WorkDayTimers/${pin}/${idOf(eve)}`,
  ]) {
    await expect(read(cal, path)).rejects.toThrow();
  }
  cal.dispatch(cal.workDays.loadWorkDays(DAY));
  await soon(() =>
    expect(cal.getState().workDays.dailyListState.get(DAY)).toMatchObject({ error: expect.any(String) }),
  );

  // What she corrects afterwards is a new record, and stays paid.
  const [first, second] = [...dayOf(boss, DAY), ...dayOf(boss, NEXT_DAY)];
  if (!first || !second) throw new Error('The shift was not split.');
  const whole = joinOvernightShift(first, second);
  const shorter = clock({ ...whole, endTime: at('23:00') }, {}, at('10:00', NEXT_DAY));
  await eve.dispatch(eve.workDays.editWorkDay(shorter, whole));
  await soon(() => expect(dayOf(boss, NEXT_DAY)).toEqual([]));
  expect(dayOf(boss, DAY).map(({ paid }) => paid)).toEqual([toDay()]);
});

test('a repeated or edited shift is never there twice, and keeps what others changed', async () => {
  const shown = () => [...dayOf(boss, '2024-04-02'), ...dayOf(boss, '2024-04-03')];
  const at = (time: string, day = '2024-04-02') => `${day}T${time}:00Z`;
  const fresh = buildDefaultWorkDay(pin, idOf(eve), '2024-04-02', pin);
  const entered = { ...fresh, startTime: at('22:00'), endTime: at('06:00', '2024-04-03') };
  const night = clock(entered, {}, at('09:00', '2024-04-03'));
  await boss.dispatch(boss.workDays.addWorkDay(night));
  // The answer was lost, and the form is saved again.
  await boss.dispatch(boss.workDays.addWorkDay({ ...night, jobId: 'roof', updatedAt: (night.updatedAt ?? 0) + 1 }));
  expect(shown().map(({ jobId }) => jobId)).toEqual(['roof', 'roof']);
  expect(hours(Object.values(await boss.workDays.fetchJobWorkDays(pin, 'roof', '2024-04-01', '2024-04-30')))).toEqual([
    2, 6,
  ]);

  const [first, second] = shown();
  if (!first || !second) throw new Error('The shift was not split.');
  // Eve writes a note while the editor of the admin is open.
  await eve.dispatch(eve.workDays.updateWorkDay(first, { notes: [{ id: 'n', text: 'Cold' }] }));
  const joined = joinOvernightShift(first, second);
  const earlier = clock({ ...joined, endTime: at('23:00') }, {}, at('10:00', '2024-04-03'), pin);
  await boss.dispatch(boss.workDays.editWorkDay(earlier, joined));
  expect(hours(shown())).toEqual([1]);
  const stored = await boss.workDays.fetchEmployeeWorkDays(pin, [idOf(eve)], '2024-04-01', '2024-04-30');
  expect(Object.values(stored)).toEqual([
    expect.objectContaining({ duration: HOUR_MS, notes: [{ id: 'n', text: 'Cold' }] }),
  ]);
  expect(await boss.workDays.getLastWorkDayJob(pin, 'roof')).toMatchObject({ queryDate: '2024-04-02' });

  await eve.dispatch(eve.workDays.deleteWorkDay(earlier));
  expect(await boss.workDays.fetchWorkDays(pin, '2024-04-01', '2024-04-30')).toEqual({});
  await expect(eve.dispatch(eve.workDays.updateWorkDay(earlier, { jobId: 'wall' }))).rejects.toThrow(
    'workday-not-found',
  );
});

test('a late change of a shift that was split and half paid meanwhile leaves both pay marks', async () => {
  const [day, nextDay] = ['2024-04-16', '2024-04-17'];
  const started = clock(buildDefaultWorkDay(pin, idOf(eve), day, idOf(eve)), { startingTimer: true }, at('20:00', day));
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  goOffline(eve.database());
  await eve.dispatch(eve.workDays.updateWorkDay(started, { jobId: 'roof' }));
  await boss.dispatch(
    boss.workDays.stopWorkDayTimer(clock(started, { endingTimer: true }, at('04:00', nextDay), pin), started),
  );
  const [first] = Object.values(await boss.workDays.fetchWorkDays(pin, day, day));
  await boss.dispatch(boss.workDays.payWorkDays(first && [first], idOf(eve), { start: day, end: day }, true));
  goOnline(eve.database());
  const read = async () => Object.values(await boss.workDays.fetchJobWorkDays(pin, 'roof', day, nextDay));
  await soon(async () => expect(await read()).toHaveLength(2));
  const marks = (await read()).map(({ queryDate, paid }) => [queryDate, paid]);
  expect(Object.fromEntries(marks)).toEqual({ [day]: toDay(), [nextDay]: undefined });
});

test('the hours add up when the start is corrected at the moment of the clock-out', async () => {
  const day = '2024-04-18';
  const fresh = buildDefaultWorkDay(pin, idOf(eve), day, idOf(eve));
  const started = clock(fresh, { startingTimer: true }, at('08:00', day));
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  const earlier = { ...started, startTime: at('07:00', day), startDate: at('07:00', day) };
  const ended = clock(started, { endingTimer: true }, at('16:00', day));
  await Promise.all([
    boss.dispatch(boss.workDays.editWorkDayTimer(clock(earlier, {}, at('15:59', day), pin), started)),
    eve.dispatch(eve.workDays.stopWorkDayTimer(ended, started)),
  ]);
  expect(hours(Object.values(await boss.workDays.fetchWorkDays(pin, day, day)))).toEqual([9]);
});

test.each([
  { day: '2024-04-19', lastDay: '2024-04-19', listed: [8] },
  { day: '2024-04-22', lastDay: '2024-04-23', listed: [16, 16] },
])('a shift whose job and notes are changed right before its end on $lastDay shows as ended', async (row) => {
  const { day, lastDay, listed } = row;
  const fresh = buildDefaultWorkDay(pin, idOf(eve), day, idOf(eve));
  const started = clock(fresh, { startingTimer: true }, at('08:00', day));
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  await soon(async () => expect(await read(eve, `WorkDayTimers/${pin}/${idOf(eve)}`)).toMatchObject({ id: fresh.id }));
  const details = { jobId: 'roof', notes: [{ id: 'n', text: 'Slates are short' }] };
  const ended = clock({ ...started, ...details }, { endingTimer: true }, at('16:00', lastDay));
  await Promise.all([
    eve.dispatch(eve.workDays.updateWorkDay(started, { jobId: details.jobId })),
    eve.dispatch(eve.workDays.updateWorkDay(started, { notes: details.notes })),
    eve.dispatch(eve.workDays.stopWorkDayTimer(ended, started)),
  ]);
  const shown = [...new Set([day, lastDay])].flatMap((date) => dayOf(eve, date));
  expect(hours(shown)).toEqual(listed);
  for (const record of shown) expect(record).toMatchObject(details);
});

test('hours are sent under the sign-in that clocked them; photos and addresses follow', async () => {
  const { deAuth, login } = eve.account;
  const cache = eve.workDays.getClockInCache();
  const fresh = buildDefaultWorkDay(pin, idOf(eve), '2024-05-02', idOf(eve));
  goOffline(eve.database());
  const started: WorkDay = {
    ...clock(fresh, { startingTimer: true }, '2024-05-02T08:00:00Z'),
    startPosition: { latitude: 52.5, longitude: 13.4 },
    clockInPhotoLocal: { url: 'data:image/png;base64,iVBORw0KGgo=', width: 8, height: 8 },
    clockOutPhotoLocal: { url: 'file:///gone.jpg', width: 8, height: 8 },
  };
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  const [email, id] = [eve.getState().activeUser.data.email ?? '', idOf(eve)];
  await deAuth();
  await eve.dispatch(login('cal@work.test', 'correct horse'));
  goOnline(eve.database());
  await cache.commitOfflineCache();
  expect(await read(boss, `WorkDaysMaster/${pin}/${fresh.id}`)).toBeNull();

  await eve.dispatch(login(email, 'correct horse'));
  const path = `WorkDaysMaster/${pin}/${fresh.id}`;
  await soon(async () =>
    expect(await read(boss, path)).toMatchObject({ employeeID: id, startLocation: expect.any(String) }),
  );
  const stored: WorkDay = await read(boss, path);
  expect(stored.clockInPhoto).toEqual({ url: expect.stringMatching(/^http/), width: 8, height: 8 });
  expect(Object.keys(stored)).not.toContain('clockOutPhotoLocal');
  await soon(async () => expect(await cache.getCacheAsync()).toMatchObject({ [fresh.id]: { unprepared: false } }));
});

test('the hours of all shifts arrive before the photo of the first one', async () => {
  let deliver = () => {};
  const isReady = new Promise<void>((resolve) => (deliver = resolve));
  const photos = createServer(async (_, answer) => {
    await isReady;
    answer.writeHead(200, { 'content-type': 'image/png' }).end('photo');
  });
  await once(photos.listen(0, '127.0.0.1'), 'listening');
  const url = `http://127.0.0.1:${(photos.address() as AddressInfo).port}`;
  const days = ['2024-05-06', '2024-05-07'] as const;
  goOffline(eve.database());
  for (const day of days) {
    const fresh = buildDefaultWorkDay(pin, idOf(eve), day, idOf(eve), {
      clockInPhotoLocal: { url, width: 8, height: 8 },
    });
    const started = clock(fresh, { startingTimer: true }, at('08:00', day));
    await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
    const ended = clock(started, { endingTimer: true }, at('16:00', day));
    await eve.dispatch(eve.workDays.stopWorkDayTimer(ended, started));
  }
  goOnline(eve.database());
  const stored = async () => Object.values(await boss.workDays.fetchWorkDays(pin, ...days));
  await soon(async () => expect(hours(await stored())).toEqual([8, 8]));
  deliver();
  await soon(async () => expect((await stored()).every(({ clockInPhoto }) => clockInPhoto)).toBe(true));
  photos.close();
});

test('a clock photo whose first upload fails is kept, and sent again by the next start of the app', async () => {
  let type = 'text/plain';
  const photos = createServer((_, answer) => void answer.writeHead(200, { 'content-type': type }).end('photo'));
  await once(photos.listen(0, '127.0.0.1'), 'listening');
  const url = `http://127.0.0.1:${(photos.address() as AddressInfo).port}`;
  const device = createDevice();
  const start = async () => {
    const app = await openApp(server, device);
    await app.dispatch(app.account.login('cal@work.test', 'correct horse'));
    app.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
    return app;
  };
  const phone = await start();
  const clockInPhotoLocal = { url, width: 8, height: 8 };
  const fresh = buildDefaultWorkDay(pin, idOf(phone), '2024-05-15', idOf(phone), { clockInPhotoLocal });
  const started = clock(fresh, { startingTimer: true }, at('08:00', fresh.date));
  await phone.dispatch(phone.workDays.submitWorkDayTimer(started));
  const photo = () => read(boss, `WorkDaysMaster/${pin}/${fresh.id}/clockInPhoto`);
  // The server takes pictures only.
  expect(await phone.workDays.getClockInCache().commitOfflineCache()).toBe(false);
  expect(await photo()).toBeNull();
  goOffline(phone.database());

  type = 'image/png';
  const again = await start();
  await soon(async () => expect(await again.workDays.getClockInCache().commitOfflineCache()).toBe(true));
  expect(await photo()).toMatchObject({ url: expect.stringMatching(/^http.*Media/) });
  await again.dispatch(again.workDays.deleteWorkDay(started));
  photos.close();
});

test('after a start without a connection, the clocks of the crew show until the server tells of them', async () => {
  const device = createDevice();
  const start = async (email: string, pin = company.pin) => {
    const app = await openApp(server, device);
    await app.dispatch(app.account.login(email, 'correct horse'));
    app.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...company, pin } });
    return { ...app, follow: (isOnline: boolean) => app.dispatch(app.workDays.listenToUnsentWorkDays(isOnline)) };
  };
  // So late that all of its clocks have begun on the same day.
  vi.setSystemTime(at('18:00', toDay()));
  const ago = (count: number) => new Date(Date.now() - count * HOUR_MS).toISOString();
  const day = toDay();
  const foreman = await start('boss@work.test');
  const clockIn = async (app: TestApp, time: string) => {
    const fresh = buildDefaultWorkDay(pin, idOf(app), day, pin);
    const started = clock(fresh, { startingTimer: true }, time, pin);
    await foreman.dispatch(foreman.workDays.submitWorkDayTimer(started));
    return started;
  };
  const started = await clockIn(eve, ago(9));
  await clockIn(cal, ago(17));
  expect(await foreman.workDays.getClockInCache().commitOfflineCache()).toBe(true);
  goOffline(foreman.database());
  await boss.dispatch(boss.workDays.stopWorkDayTimer(clock(started, { endingTimer: true }, ago(1), pin), started));

  const shownBy = (app: TestApp) => getWorkDaysDailyCache(app.getState()).get(day) ?? [];
  const startOffline = async (...who: Parameters<typeof start>) => {
    const app = await start(...who);
    goOffline(app.database());
    const stop = app.follow(false);
    await app.workDays.getClockInCache().getCacheAsync();
    return { ...app, stop };
  };
  expect(shownBy(await startOffline('cal@work.test'))).toEqual([]);
  expect(shownBy(await startOffline('boss@work.test', 'other'))).toEqual([]);
  const again = await startOffline('boss@work.test');
  expect(shownBy(again)).toEqual([expect.objectContaining({ id: started.id, startDate: started.startDate })]);
  expect(shownBy(again)[0]?.offline).toBeUndefined();

  again.stop();
  goOnline(again.database());
  again.follow(true);
  expect(shownBy(again)).toEqual([]);
  again.dispatch(again.workDays.loadWorkDays(day));
  await soon(() => expect(hours(shownBy(again))).toEqual([0, 8]));
  // What the server has told is newer than what the device keeps.
  again.follow(false);
  expect(hours(shownBy(again))).toEqual([0, 8]);
  // From the evening on, hours of today would end the clocks that later tests begin on earlier days.
  const left = await boss.workDays.fetchWorkDays(pin, day, day);
  for (const workDay of Object.values(left)) await boss.dispatch(boss.workDays.deleteWorkDay(workDay));
  vi.useRealTimers();
});

test('a clock-out that is on its way arrives before the sign-out', async () => {
  const { deAuth, login } = eve.account;
  const email = eve.getState().activeUser.data.email ?? '';
  const fresh = buildDefaultWorkDay(pin, idOf(eve), '2024-05-03', idOf(eve));
  const started = clock(fresh, { startingTimer: true }, '2024-05-03T08:00:00Z');
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  const ended = clock(started, { endingTimer: true }, '2024-05-03T16:00:00Z');
  void eve.dispatch(eve.workDays.stopWorkDayTimer(ended, started)).catch(() => {});
  await deAuth();
  expect(await read(boss, `WorkDaysMaster/${pin}/${fresh.id}`)).toMatchObject({ duration: 8 * HOUR_MS });
  await eve.dispatch(login(email, 'correct horse'));
});

test('a clock-in that is about to be saved arrives before the sign-out', async () => {
  const { deAuth, login } = eve.account;
  const email = eve.getState().activeUser.data.email ?? '';
  const fresh = buildDefaultWorkDay(pin, idOf(eve), '2024-09-04', idOf(eve));
  const started = clock(fresh, { startingTimer: true }, '2024-09-04T08:00:00Z');
  const start = () => eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  void eve.workDays.getClockInCache().announce(pause(300).then(start));
  await deAuth();
  expect(await read(boss, `WorkDaysMaster/${pin}/${fresh.id}`)).toHaveProperty('startDate', started.startDate);
  await eve.dispatch(login(email, 'correct horse'));
  await eve.dispatch(eve.workDays.deleteWorkDay(started));
});

test.each([
  ['was ended elsewhere', true],
  ['still runs', false],
])('a clock-in finds out whether a clock that this device remembers %s', async (_, isOver) => {
  const { getClockInCache, submitWorkDayTimer } = cal.workDays;
  const fresh = buildDefaultWorkDay(pin, idOf(cal), toDay(), idOf(cal));
  const started = clock(fresh, { startingTimer: true }, new Date(Date.now() - HOUR_MS).toISOString());
  await cal.dispatch(submitWorkDayTimer(started));
  goOffline(cal.database());
  const ended = clock(started, { endingTimer: true }, new Date().toISOString(), pin);
  if (isOver) await boss.dispatch(boss.workDays.stopWorkDayTimer(ended, started));
  expect(await Promise.race([getClockInCache().findTimer(pin, idOf(cal), true), pause(1000)])).toBeNull();
  goOnline(cal.database());
  expect((await getClockInCache().findTimer(pin, idOf(cal)))?.id).toBe(isOver ? undefined : fresh.id);
  await cal.dispatch(cal.workDays.deleteWorkDay(isOver ? ended : started));
});

test('a refused change does not hold up the hours once it is taken back', async () => {
  const fresh = buildDefaultWorkDay(pin, idOf(cal), '2024-05-09', idOf(cal));
  const started = clock(fresh, { startingTimer: true }, at('08:00', fresh.date));
  await cal.dispatch(cal.workDays.submitWorkDayTimer(started));
  await soon(async () => expect(await read(boss, `WorkDaysMaster/${pin}/${fresh.id}`)).not.toBeNull());
  const notes = [{ id: 'long', text: 'x'.repeat(100_001) }];
  const told = vi.fn();
  const stop = cal.workDays.getClockInCache().listenToOverruled(told);
  await cal.dispatch(cal.workDays.updateWorkDay(started, { notes }));
  expect(await cal.workDays.getClockInCache().commitOfflineCache()).toBe(false);
  stop();
  expect(told.mock.calls).toEqual([[expect.objectContaining({ notes }), idOf(cal), 'refusal']]);

  const noted = { ...started, notes };
  const ended = clock({ ...noted, notes: [] }, { endingTimer: true }, at('16:00', fresh.date));
  await cal.dispatch(cal.workDays.stopWorkDayTimer(ended, noted));
  expect(await read(boss, `WorkDaysMaster/${pin}/${fresh.id}/duration`)).toBe(8 * HOUR_MS);
});

test.each([
  ['the signal is back', false],
  ['the app was opened again', true],
])('once %s, hours that were clocked without one are marked until the server has them', async (_, isRestarted) => {
  const device = createDevice();
  const start = async () => {
    const app = await openApp(server, device);
    await app.dispatch(app.account.login('cal@work.test', 'correct horse'));
    app.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
    return app;
  };
  /** Tells, of each state in which the server lacked something, whether the hours were marked. */
  const follow = ({ dispatch, getState, workDays }: TestApp, isOnline: boolean) => {
    const marks = new Set<boolean>();
    const stopUnsent = dispatch(workDays.listenToUnsentWorkDays(isOnline));
    const stopMarks = workDays.getClockInCache().listenToEntries((entries) => {
      const isUnsent = Object.values(entries).some(({ offline }) => offline);
      if (isUnsent) marks.add(Boolean(getState().workDays.unsent?.waiting[0]?.offline));
    });
    return () => {
      stopUnsent();
      stopMarks();
      return [...marks];
    };
  };
  const phone = await start();
  const fresh = buildDefaultWorkDay(pin, idOf(phone), '2024-05-13', idOf(phone));
  const started = clock(fresh, { startingTimer: true }, at('08:00', fresh.date));
  const stopOrdinary = follow(phone, true);
  await phone.dispatch(phone.workDays.submitWorkDayTimer(started));
  await soon(async () => expect(await read(boss, `WorkDaysMaster/${pin}/${fresh.id}`)).not.toBeNull());
  expect(stopOrdinary()).toEqual([false]);

  goOffline(phone.database());
  const stopOffline = follow(phone, false);
  const ended = clock(started, { endingTimer: true }, at('16:00', fresh.date));
  await phone.dispatch(phone.workDays.stopWorkDayTimer(ended, started));
  expect(stopOffline()).toEqual([true]);

  const back = isRestarted ? await start() : phone;
  const stopBack = follow(back, true);
  goOnline(back.database());
  await soon(async () => expect(await back.workDays.getClockInCache().getCacheAsync()).toEqual({}));
  expect(stopBack()).toEqual([true]);
  expect(back.getState().workDays.unsent).toBeNull();
  await boss.dispatch(boss.workDays.deleteWorkDay(ended));
});

test('whoever clocked others in without a connection hears once that this was refused, and it stays on the device, marked as not sent', async () => {
  const { getClockInCache, submitWorkDayTimer } = cal.workDays;
  const cache = getClockInCache();
  const fresh = buildDefaultWorkDay(pin, idOf(eve), '2024-05-10', idOf(cal));
  goOffline(cal.database());
  const stopUnsent = cal.dispatch(cal.workDays.listenToUnsentWorkDays(true));
  const started = clock(fresh, { startingTimer: true }, at('08:00', fresh.date), idOf(cal));
  await cal.dispatch(submitWorkDayTimer(started));
  const told = vi.fn();
  const stop = cache.listenToOverruled(told);
  const isMarked = () => Boolean(cal.getState().workDays.unsent?.waiting[0]?.offline);
  expect(isMarked()).toBe(false);
  goOnline(cal.database());
  await soon(() => expect(told).toHaveBeenCalled());
  await soon(() => expect(isMarked()).toBe(true));
  stopUnsent();
  expect(await cache.commitOfflineCache()).toBe(false);
  const refusal = [expect.objectContaining({ id: fresh.id }), idOf(eve), 'refusal'];
  expect(told.mock.calls).toEqual([refusal]);
  // The next press, which is refused at once, is told by itself.
  const ended = clock(started, { endingTimer: true }, at('16:00', fresh.date), idOf(cal));
  await cal.dispatch(cal.workDays.stopWorkDayTimer(ended, started));
  expect(await cache.commitOfflineCache()).toBe(false);
  stop();
  expect(told.mock.calls).toEqual([refusal, refusal]);
  expect(await cache.getCacheAsync()).toHaveProperty(fresh.id);
  // Once he is an admin, or is one again, the hours arrive.
  const setAdmin = async (isAdmin: boolean) => {
    await update(ref(boss.database(), `CompaniesUsers/${pin}/${idOf(cal)}`), { isAdmin });
    await server.idle();
  };
  await setAdmin(true);
  expect(await cache.commitOfflineCache()).toBe(true);
  expect(await read(boss, `WorkDaysMaster/${pin}/${fresh.id}/duration`)).toBe(8 * HOUR_MS);
  await boss.dispatch(boss.workDays.deleteWorkDay(ended));
  await setAdmin(false);
});

test.each([true, false])(
  'a deletion that is refused is taken back, and that is told once (online: %s)',
  async (isOnline) => {
    const fresh = buildDefaultWorkDay(pin, idOf(eve), '2024-05-16', idOf(eve));
    await boss.dispatch(
      boss.workDays.addWorkDay(clock({ ...fresh, duration: HOUR_MS }, {}, at('18:00', fresh.date), pin)),
    );
    const cache = cal.workDays.getClockInCache();
    const told = vi.fn();
    const stop = cache.listenToOverruled(told);
    await read(cal, `WorkDayTimers/${pin}/${idOf(cal)}`);
    if (!isOnline) goOffline(cal.database());
    cal.dispatch({ type: ActionTypes.UPDATE_WORKDAY, workDay: fresh, oldWorkDay: fresh });
    // An admin until a moment ago.
    await cal.dispatch(cal.workDays.deleteWorkDay(fresh));
    goOnline(cal.database());
    await soon(async () => expect(await cache.getCacheAsync()).toEqual({}));
    expect(await cache.commitOfflineCache()).toBe(true);
    stop();
    expect(told.mock.calls).toEqual([[expect.objectContaining({ id: fresh.id }), idOf(eve), 'refusedDeletion']]);
    if (isOnline) expect(dayOf(cal, fresh.date)).toMatchObject([{ id: fresh.id }]);
    await boss.dispatch(boss.workDays.deleteWorkDay(fresh));
  },
);

test('a refused deletion that an earlier release has kept is taken back', async () => {
  const fresh = buildDefaultWorkDay(pin, idOf(eve), '2024-05-17', idOf(eve));
  await boss.dispatch(
    boss.workDays.addWorkDay(clock({ ...fresh, duration: HOUR_MS }, {}, at('18:00', fresh.date), pin)),
  );
  const device = createDevice();
  const kept = { ...fresh, base: fresh, offline: true, deleted: true, refused: true, account: idOf(cal) };
  device.entries.set(`OfflineClockIn-Cache/${fresh.id}`, JSON.stringify(kept));
  const phone = await openApp(server, device);
  phone.workDays.getClockInCache().listenToOverruled(() => {});
  await phone.dispatch(phone.account.login('cal@work.test', 'correct horse'));
  await soon(async () => expect(await phone.workDays.getClockInCache().getCacheAsync()).toEqual({}));
  await boss.dispatch(boss.workDays.deleteWorkDay(fresh));
});

test('hours that wait on a device whose sign-in has ended are not called refused, and arrive after the next one', async () => {
  const dan = await openApp(server);
  await join(dan, 'dan');
  const fresh = buildDefaultWorkDay(pin, idOf(dan), '2024-05-10', idOf(dan));
  const told = vi.fn();
  dan.workDays.getClockInCache().listenToOverruled(told);
  goOffline(dan.database());
  await dan.dispatch(dan.workDays.submitWorkDayTimer(clock(fresh, { startingTimer: true }, at('08:00', fresh.date))));

  const call = async (name: string, body: object) => {
    const address = `${server.url}/identitytoolkit.googleapis.com/v1/accounts:${name}`;
    return (await fetch(address, { method: 'POST', body: JSON.stringify(body) })).json();
  };
  const { idToken } = await call('signInWithPassword', { email: 'dan@work.test', password: 'correct horse' });
  expect(await call('update', { idToken, password: 'battery staple' })).toHaveProperty('idToken');
  goOnline(dan.database());
  expect(await dan.workDays.getClockInCache().commitOfflineCache()).toBe(false);
  expect(told).not.toHaveBeenCalled();

  await dan.dispatch(dan.account.login('dan@work.test', 'battery staple'));
  expect(await dan.workDays.getClockInCache().commitOfflineCache()).toBe(true);
  expect(await read(boss, `WorkDaysMaster/${pin}/${fresh.id}`)).not.toBeNull();
});

test('a pay mark that is refused marks nothing', async () => {
  const { database } = await import('../../../backend/functions/shared/firebase');
  const holiday = await declareHoliday('2024-06-03');
  const broken = { id: 'broken', employeeID: idOf(eve), date: '2024-06-03', queryDate: 'June 3', duration: HOUR_MS };
  await database.ref(`WorkDaysMaster/${pin}/broken`).set(broken);
  const june = { start: '2024-06-01', end: '2024-06-30' };
  await expect(boss.dispatch(boss.workDays.payWorkDays([broken], idOf(eve), june, true))).rejects.toThrow();
  await server.idle();
  expect((await getDoc(holiday)).get('paid')).toEqual({ cal: '2024-03-01' });
});

test('a pay mark whose answer is lost keeps its holidays paid', async () => {
  const day = '2023-07-04';
  const holiday = await declareHoliday(day);
  const workDay = buildDefaultWorkDay(pin, idOf(eve), day, pin, { duration: HOUR_MS });
  await boss.dispatch(boss.workDays.addWorkDay(workDay));
  const mark = `WorkDaysMaster/${pin}/${workDay.id}/paid`;
  // A device sees its own write at once: the line is cut there, and the wait for the answer runs out.
  const stop = onValue(ref(boss.database(), mark), (snapshot) => {
    if (!snapshot.exists()) return;
    stop();
    goOffline(boss.database());
    vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] });
    queueMicrotask(() => vi.advanceTimersByTime(2 * TIME_LIMIT).useRealTimers());
  });
  const range = { start: day, end: day };
  await expect(boss.dispatch(boss.workDays.payWorkDays([workDay], idOf(eve), range, true))).rejects.toThrow('timeout');
  goOnline(boss.database());
  await soon(async () => expect(await read(eve, mark)).toBe(toDay()));
  await soon(async () => expect((await getDoc(holiday)).get('paid')).toHaveProperty(idOf(eve)));
});

test("a job's history is read whole, over several portions, and a stopped read does not end the next one", async () => {
  const { database } = await import('../../../backend/functions/shared/firebase');
  // Keys that are numbers have an order of their own.
  const ids = Array.from({ length: 502 }, (_, index) => (index % 2 ? `${index}` : `day${index}`));
  const records = ids.map((id) => {
    const jobId = id === 'day0' ? 'towers' : 'tower';
    return [id, { id, jobId, employeeID: 'gone', queryDate: '2020-01-06', duration: 0 }];
  });
  await database.ref(`WorkDaysMaster/${pin}`).update(Object.fromEntries(records));

  boss.dispatch(boss.workDays.loadWorkDayJobHistory('towers'))();
  boss.dispatch(boss.workDays.loadWorkDayJobHistory('tower'));
  await vi.waitUntil(() => !boss.getState().workDays.jobHistoryLoading, { timeout: 50_000 });
  const { jobCache } = boss.getState().workDays;
  expect(jobCache.has('towers')).toBe(false);
  const history = jobCache.get('tower')?.get('2020-01-06') ?? [];
  expect(history.map(({ id }) => id).sort()).toEqual(ids.slice(1).sort());
});

test('lists follow the days of a job and of an employee', async () => {
  const july = { start: '2024-07-03', end: '2024-07-04' };
  boss.dispatch(boss.workDays.loadWorkDaysJob('wall', '2024-07-03', false, true));
  eve.dispatch(eve.workDays.loadWorkDaysEmployee(idOf(eve), july, true));
  boss.dispatch(boss.workDays.getRecordedDates(july, true, true, 'planner'));
  const enter = (duration: number) =>
    boss.dispatch(
      boss.workDays.addWorkDay(buildDefaultWorkDay(pin, idOf(eve), '2024-07-03', pin, { jobId: 'wall', duration })),
    );
  await enter(HOUR_MS);
  await enter(2 * HOUR_MS);
  const ofJob = () => boss.getState().workDays.jobCache.get('wall')?.get('2024-07-03') ?? [];
  const ofEve = () => eve.getState().workDays.employeeCache.get(idOf(eve))?.get('2024-07-03') ?? [];
  await soon(() =>
    expect([ofJob(), ofEve()].map((list) => hours(list))).toEqual([
      [1, 2],
      [1, 2],
    ]),
  );
  await soon(() =>
    expect(boss.getState().workDays.recordedDates.get('2024-07-03')?.userTotals).toEqual({
      [idOf(eve)]: { duration: 3 * HOUR_MS },
    }),
  );

  // A calendar that moves on leaves its days in the store only while they are in its weeks.
  const isHeldAt = (range: DateRange) => {
    boss.dispatch(boss.workDays.getRecordedDates(range, true));
    return boss.getState().workDays.recordedDates.has('2024-07-03');
  };
  expect(isHeldAt({ start: '2024-07-05', end: '2024-07-18' })).toBe(true);
  expect(isHeldAt({ start: '2024-07-19', end: '2024-08-01' })).toBe(false);

  boss.dispatch(boss.workDays.loadWorkDaysEmployee(idOf(eve), july));
  const marks = () => {
    const days = boss.getState().workDays.employeeCache.get(idOf(eve));
    return (days?.get('2024-07-03') ?? []).map(({ paid }) => Boolean(paid)).sort();
  };
  // What is still being read would come over the marks.
  const listState = () => boss.getState().workDays.employeeListState.get(idOf(eve))?.get(formatDateRange(july));
  await soon(() => expect(listState()?.loading).toBe(false));
  expect(marks()).toHaveLength(2);
  await boss.dispatch(boss.workDays.payWorkDays(ofJob().slice(1), idOf(eve), july, true));
  expect(marks()).toEqual([false, true]);

  const inRange = vi.fn();
  const stopRange = boss.workDays.listenToWorkDaysRange(july, pin, true, inRange);
  await soon(() => expect(inRange).toHaveBeenCalledTimes(2));
  stopRange();
  expect(inRange).toHaveBeenCalledWith(undefined, {});
  expect(hours(Object.values(inRange.mock.calls.find(([workDays]) => workDays)?.[0] ?? {}))).toEqual([1, 2]);

  const onRefused = vi.fn();
  eve.workDays.listenToWorkDaysRange(july, 'another-company', false, inRange, onRefused);
  // Each refusal is followed by another attempt, a while later.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  await soon(() => {
    vi.advanceTimersByTime(2000);
    expect(onRefused).toHaveBeenCalled();
  });
  vi.useRealTimers();

  const stop = boss.dispatch(boss.workDays.getWorkDayTotals(july));
  await soon(() => {
    const { loading, totals } = boss.getState().workDayTotals;
    expect([loading.size, totals.first()]).toEqual([0, expect.objectContaining({ duration: 3 * HOUR_MS })]);
  });
  stop();
});

test.each([
  ['server_error', 500, {}],
  ['report-too-large', 400, { error: 'report-too-large' }],
  ['invalid_data', 200, { data: 'JVBERg==', type: 'application/pdf' }],
])('a report that fails with %s is told', async (error, status, body) => {
  vi.stubGlobal('fetch', async () => Response.json(body, { status }));
  const range = { start: DAY, end: DAY };
  await expect(boss.dispatch(boss.workDays.exportPayPeriod('a@b.test', range, undefined, 'pdf'))).rejects.toThrow(
    error,
  );
  expect(boss.getState().workDays).toMatchObject({ exportEmail: 'a@b.test', exportLoading: false, exportError: error });
  vi.unstubAllGlobals();
});

test('a list of running work days follows them when they are split or deleted', async () => {
  const [day, nextDay] = ['2024-06-04', '2024-06-05'];
  const start = async (app: TestApp) => {
    const started = clock(
      buildDefaultWorkDay(pin, idOf(app), day, idOf(app)),
      { startingTimer: true },
      at('20:00', day),
    );
    await app.dispatch(app.workDays.submitWorkDayTimer(started));
    return started;
  };
  const [night, mistake] = [await start(boss), await start(cal)];
  let shown: WorkDay[] = [];
  const stop = boss.workDays.followRunningWorkDays(pin, [night, mistake], (workDays) => (shown = workDays));
  await soon(() => expect(shown).toHaveLength(2));

  await boss.dispatch(boss.workDays.stopWorkDayTimer(clock(night, { endingTimer: true }, at('02:00', nextDay)), night));
  await cal.dispatch(cal.workDays.deleteWorkDay(mistake));
  await soon(() => expect(hours(shown)).toEqual([2, 4]));
  stop();
});

test('lists that a member has written with gaps reach the admin as lists', async () => {
  const day = '2024-07-02';
  const run = { id: 'run', taskId: 'tiles', duration: HOUR_MS };
  const note = { id: 'note', text: 'Rain', assignedEmployees: { 0: 'ann', 9: 'ben' } };
  const editHistory = [{ employeeId: idOf(cal), timestamp: 1 }];
  const workDay = { id: 'gaps', employeeID: idOf(cal), date: day, queryDate: day, duration: 2 * HOUR_MS, editHistory };
  await update(ref(cal.database()), {
    [`WorkDaysMaster/${pin}/gaps`]: { ...workDay, tasks: { 0: run, 2: run }, notes: { 0: note, 50: note } },
  });
  const whole = { ...note, assignedEmployees: ['ann', 'ben'] };
  const gaps = { ...workDay, tasks: [run, run], notes: [whole, whole] };

  const delivered = vi.fn();
  const stopRange = boss.workDays.listenToWorkDaysRange({ start: day, end: day }, pin, false, delivered);
  boss.dispatch(boss.workDays.loadWorkDays(day, false, true));
  await soon(() => expect(delivered).toHaveBeenLastCalledWith({ gaps }, {}));
  await soon(() => expect(dayOf(boss, day)).toEqual([gaps]));
  expect(await boss.workDays.fetchWorkDays(pin, day, day)).toEqual({ gaps });
  expect(await boss.workDays.getWorkDay(pin, 'gaps')).toEqual(gaps);
  stopRange();
});

/** As the rules allow it to anybody who writes to the database directly. */
async function enterAs(app: TestApp, id: string, links: Partial<WorkDay> = {}) {
  const employeeID = idOf(app);
  const editHistory = [{ employeeId: employeeID, timestamp: 1, deviceInfo: null }];
  const workDay = { id, employeeID, date: DAY, queryDate: DAY, duration: HOUR_MS, editHistory, ...links };
  await update(ref(app.database()), {
    [`WorkDaysMaster/${pin}/${id}`]: workDay,
    [`WorkDays/${pin}/${employeeID}/${id}`]: { queryDate: DAY, updatedAt: 1 },
  });
  return workDay;
}

test('a half that leads to hours of a colleague takes none of them along', async () => {
  // Ids follow from others, so Eve can name Cal's before there is such a record.
  const half = await enterAs(eve, 'half', { overnightShiftId: 'hers', overnightEndId: 'hers' });
  await enterAs(cal, 'hers');
  await boss.dispatch(boss.workDays.deleteWorkDay(half));
  await soon(async () => expect(await read(boss, `WorkDaysMaster/${pin}/half`)).toBeNull());
  expect(await read(boss, `WorkDaysMaster/${pin}/hers`)).toMatchObject({ duration: HOUR_MS });
});

describe('where a colleague has stored hours under the ids that a night is about to get', () => {
  const [day, nextDay] = ['2024-08-06', '2024-08-07'];
  const stored = async () =>
    Object.values(await boss.workDays.fetchEmployeeWorkDays(pin, [idOf(eve)], day, nextDay)).sort((one, other) =>
      one.queryDate.localeCompare(other.queryDate),
    );
  const begin = async () => {
    const fresh = buildDefaultWorkDay(pin, idOf(eve), day, idOf(eve));
    const started = clock(fresh, { startingTimer: true }, at('20:00', day));
    await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
    return started;
  };
  const end = (app: TestApp, started: WorkDay) =>
    app.dispatch(
      app.workDays.stopWorkDayTimer(clock(started, { endingTimer: true }, at('04:00', nextDay), idOf(app)), started),
    );
  afterEach(async () => {
    for (const workDay of await stored()) await boss.dispatch(boss.workDays.deleteWorkDay(workDay));
  });

  test.each([
    ['she', eve, boss],
    ['the office', boss, eve],
  ])('%s can end its clock, once', async (_, first, second) => {
    const started = await begin();
    const taken = getHalfIds(started.id);
    for (const id of taken) await enterAs(cal, id);
    let shown: WorkDay[] = [];
    const stop = boss.workDays.followRunningWorkDays(pin, [started], (workDays) => (shown = workDays));
    await end(first, started);
    await end(second, started);
    expect(hours(await stored())).toEqual([8]);
    await soon(() => expect(hours(shown)).toEqual([8]));
    stop();
    for (const id of taken) expect(await read(boss, `WorkDaysMaster/${pin}/${id}/employeeID`)).toBe(idOf(cal));
  });

  test.each([
    ['she', eve],
    ['the office', boss],
  ])('%s can correct it to an end before midnight', async (_, app) => {
    const started = await begin();
    await end(eve, started);
    const [first, second] = await stored();
    if (!first || !second) throw new Error('The shift was not split.');
    await enterAs(cal, started.id);
    const whole = joinOvernightShift(first, second);
    const shorter = clock({ ...whole, endTime: at('23:00', day) }, {}, at('10:00', nextDay), idOf(app));
    await app.dispatch(app.workDays.editWorkDay(shorter, whole, first));
    expect(hours(await stored())).toEqual([3]);
    expect(await read(boss, `WorkDaysMaster/${pin}/${started.id}`)).toMatchObject({
      employeeID: idOf(cal),
      duration: HOUR_MS,
    });
  });
});

test.each([
  ['still stands for the day of its start', 1, true],
  ['is over by the next day', 24, false],
])(
  "a device tells of others' clocks by the server; without a line, one that it began %s",
  async (_, hoursAgo, isTold) => {
    const { getClockInCache, submitWorkDayTimer } = boss.workDays;
    const watch = async () => {
      const listener = vi.fn();
      const stop = getClockInCache().listenToWorkDayTimer(pin, idOf(cal), listener);
      await soon(() => expect(listener).toHaveBeenCalled());
      stop();
      return listener.mock.calls.map(([timer]) => timer?.id);
    };
    const start = new Date(Date.now() - hoursAgo * HOUR_MS).toISOString();
    const fresh = buildDefaultWorkDay(pin, idOf(cal), toDay(start), pin);
    const started = clock(fresh, { startingTimer: true }, start, pin);
    await boss.dispatch(submitWorkDayTimer(started));
    const ended = clock(started, { endingTimer: true }, new Date().toISOString());
    await cal.dispatch(cal.workDays.stopWorkDayTimer(ended, started));

    goOffline(boss.database());
    const known = await watch();
    goOnline(boss.database());
    await read(boss, `WorkDaysMaster/${pin}/${fresh.id}`);
    expect([known, await watch()]).toEqual([[isTold ? fresh.id : undefined], [undefined]]);
  },
);
