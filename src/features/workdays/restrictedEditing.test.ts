import { goOffline, goOnline, ref, set } from 'firebase/database';
import { onTestFinished, vi } from 'vitest';
import { WorkDayFormats } from '@/domain/constants';
import { addDays, HOUR_MS } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { WorkDayTask } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { calculateWorkDayTotals } from '@/domain/totals/calculateWorkDayTotals';
import type { WorkDayEventFlags } from '@/domain/workDays/formatWorkDay';
import { findLongShifts } from '@/domain/workDays/confirmations';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { ActionTypes } from '@/store/actionTypes';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { clock, openApp, splitting } from './testApp';

vi.mock('@/services/device/deviceInfo', () => ({ getDeviceInfo: () => null }));

const server = await startTestServer();
afterAll(server.stop);

const soon = (check: () => Promise<void>) => vi.waitFor(check, { timeout: 10_000, interval: 20 });
const DAY = '2024-03-05';
const at = (time: string, day = DAY) => `${day}T${time}:00Z`;

const boss = await openApp(server);
const eve = await openApp(server);
const idOf = (app: typeof eve) => app.getState().activeUser.data.id ?? '';
let company: Company;

beforeAll(async () => {
  await boss.dispatch(boss.account.signUp('boss@work.test', 'correct horse'));
  const pin = idOf(boss);
  company = { pin, owner: pin, name: 'Acme', ...splitting, restrictTimesheetEditing: true };
  await boss.dispatch(boss.account.addCompany({ pin, owner: pin, name: 'Acme' }));
  boss.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  await boss.dispatch(boss.account.updateCompany({ ...splitting, restrictTimesheetEditing: true }));
  await eve.dispatch(eve.account.signUp('eve@work.test', 'correct horse'));
  const link = await boss.dispatch(boss.account.createCompanyInviteLink(pin));
  await eve.account.acceptCompanyInviteLink({ linkId: link?.uid ?? '', name: 'Eve' });
  eve.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
});

const stored = async (): Promise<WorkDay[]> =>
  Object.values(await boss.workDays.fetchEmployeeWorkDays(company.pin, [idOf(eve)], '2024-03-01', '2024-03-31'));
const isSent = (app: typeof eve) =>
  soon(async () => {
    const kept = Object.values(await app.workDays.getClockInCache().getCacheAsync());
    expect(kept.filter(({ offline }) => offline)).toEqual([]);
  });
const hours = async () => (await stored()).map(({ duration }) => duration / HOUR_MS);

test('where timesheet editing is restricted, hours follow from presses, however late, and from nothing else', async () => {
  const { submitWorkDayTimer, startStopLunch, stopWorkDayTimer, updateWorkDay, editWorkDay } = eve.workDays;
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), DAY, idOf(eve));
  const started = clock(fresh, { startingTimer: true }, at('08:00'));
  await eve.dispatch(submitWorkDayTimer(started));
  const onBreak = clock(started, { startingLunch: true }, at('12:00'));
  await eve.dispatch(startStopLunch(onBreak, started));
  const back = clock(onBreak, { endingLunch: true }, at('13:00'));
  await eve.dispatch(startStopLunch(back, onBreak));
  await isSent(eve);

  // She clocks out without a connection, and the office ends her day before that arrives.
  goOffline(eve.database());
  await eve.dispatch(stopWorkDayTimer(clock(back, { endingTimer: true }, at('17:00')), back));
  const ended = clock(back, { endingTimer: true }, at('20:00'), idOf(boss));
  await boss.dispatch(boss.workDays.stopWorkDayTimer(ended, back));
  await isSent(boss);
  expect(await hours()).toEqual([11]);
  goOnline(eve.database());
  await isSent(eve);
  expect(await hours()).toEqual([8]);

  const [over] = await stored();
  if (!over) throw new Error('There is no shift.');
  await eve.dispatch(updateWorkDay(over, { notes: [{ id: 'n', text: 'Late' }] }));
  await isSent(eve);
  const [noted = over] = await stored();
  expect(noted.notes).toHaveLength(1);
  const longer = { ...noted, endTime: at('19:00'), duration: 10 * HOUR_MS };
  const edited = clock(longer, {}, at('21:00'), idOf(eve), company, noted);
  await expect(eve.dispatch(editWorkDay(edited, noted))).rejects.toThrow(/permission/i);
  expect(await hours()).toEqual([8]);
});

test('a note leaves a night that was clocked before the company split shifts as it is', async () => {
  await boss.dispatch(boss.account.updateCompany({ splitOvernightShifts: false }));
  eve.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...company, splitOvernightShifts: false } });
  const { submitWorkDayTimer, stopWorkDayTimer, updateWorkDay } = eve.workDays;
  const whole = { ...splitting, splitOvernightShifts: false };
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), '2024-03-11', idOf(eve));
  const started = clock(fresh, { startingTimer: true }, at('20:00', '2024-03-11'), idOf(eve), whole);
  await eve.dispatch(submitWorkDayTimer(started));
  await eve.dispatch(
    stopWorkDayTimer(clock(started, { endingTimer: true }, at('04:00', '2024-03-12'), idOf(eve), whole), started),
  );
  await isSent(eve);
  await boss.dispatch(boss.account.updateCompany({ splitOvernightShifts: true }));
  eve.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  const night = async () => (await stored()).filter(({ queryDate }) => queryDate > '2024-03-10');
  const [over] = await night();
  if (!over) throw new Error('There is no shift.');
  await eve.dispatch(updateWorkDay(over, { notes: [{ id: 'n', text: 'Late' }] }));
  await isSent(eve);
  expect(await night()).toMatchObject([{ id: over.id, duration: 8 * HOUR_MS, notes: [{ text: 'Late' }] }]);
});

test('a paid day stays, also where a phone has kept its deletion for long, and that waits no more', async () => {
  const day = '2024-03-22';
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), day, idOf(eve));
  const typed = { ...fresh, startTime: at('08:00', day), endTime: at('16:00', day), paid: '2024-03-23' };
  await boss.dispatch(boss.workDays.addWorkDay(clock(typed, {}, at('20:00', day), idOf(boss))));
  const ofDay = async () => (await stored()).filter(({ queryDate }) => queryDate === day);
  const [paid] = await ofDay();
  if (!paid) throw new Error('Nothing is stored.');
  goOffline(eve.database());
  await eve.dispatch(eve.workDays.deleteWorkDay(paid));
  goOnline(eve.database());
  await isSent(eve);
  expect(await ofDay()).toMatchObject([{ id: paid.id, paid: '2024-03-23' }]);
  await boss.dispatch(boss.workDays.deleteWorkDay(paid));
  expect(await ofDay()).toEqual([]);
});

test('who deletes hours that the office has typed in place of her clock has what she pressed', async () => {
  const day = '2024-03-20';
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), day, idOf(eve));
  goOffline(eve.database());
  const started = clock(fresh, { startingTimer: true }, at('08:00', day));
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  await eve.dispatch(eve.workDays.stopWorkDayTimer(clock(started, { endingTimer: true }, at('12:00', day)), started));
  const typed = { ...fresh, id: 'typed', startTime: at('08:00', day), endTime: at('11:45', day) };
  await boss.dispatch(boss.workDays.addWorkDay(clock(typed, {}, at('20:00', day), idOf(boss))));
  goOnline(eve.database());
  await isSent(eve);
  const ofDay = async () => (await stored()).filter(({ queryDate }) => queryDate === day);
  const [office] = await ofDay();
  if (!office) throw new Error('Nothing is stored.');
  await eve.dispatch(eve.workDays.deleteWorkDay(office));
  expect((await ofDay()).map(({ duration }) => duration / HOUR_MS)).toEqual([4]);
});

test.each([
  ['at once', '2024-03-13', false],
  ['with the clock-out', '2024-03-15', true],
])(
  'a break that is entered after a clock-out counts, and so does who finds the hours right: sent %s',
  async (_, day, isLate) => {
    const { submitWorkDayTimer, stopWorkDayTimer, confirmHours } = eve.workDays;
    const minutesOnly = { ...splitting, showBreakTimes: false };
    await boss.dispatch(boss.account.updateCompany({ showBreakTimes: false }));
    eve.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...company, showBreakTimes: false } });
    const started = clock(
      buildDefaultWorkDay(company.pin, idOf(eve), day, idOf(eve)),
      { startingTimer: true },
      at('20:00', day),
      idOf(eve),
      minutesOnly,
    );
    await eve.dispatch(submitWorkDayTimer(started));
    if (isLate) goOffline(eve.database());
    const end = at('10:00', addDays(day, 1));
    const ended = clock(started, { endingTimer: true }, end, idOf(eve), minutesOnly);
    await eve.dispatch(stopWorkDayTimer(ended, started));
    let entered = ended;
    // Mistyped at first.
    for (const lunchTime of ['600', '60']) {
      const before = entered;
      entered = clock({ ...before, lunchTime }, { endingTimer: true }, end, idOf(eve), minutesOnly, before);
      // As every entry, it comes after those that its device shows.
      entered.editHistory!.at(-1)!.timestamp = before.editHistory!.at(-1)!.timestamp + 1;
      entered.updatedAt = before.updatedAt! + 1;
      await eve.dispatch(stopWorkDayTimer(entered, before));
    }
    await eve.dispatch(confirmHours(entered));
    goOnline(eve.database());
    await isSent(eve);
    const night = (await stored()).filter(({ queryDate }) => [day, addDays(day, 1)].includes(queryDate));
    expect(night.reduce((sum, { duration }) => sum + duration, 0)).toBe(13 * HOUR_MS);
    expect(night.map(({ editHistory }) => editHistory?.at(-1)?.confirmed)).toEqual([14 * HOUR_MS, 14 * HOUR_MS]);
    expect(findLongShifts((key) => key, night)).toBe('');
    expect(
      findLongShifts(
        (key) => key,
        night.map((half) => ({ ...half, editHistory: null })),
      ),
    ).not.toBe('');
  },
);

test('whoever types her break with a late clock-out hears of the one that the office has entered since, which counts', async () => {
  const day = '2024-03-25';
  const minutesOnly = { ...splitting, showBreakTimes: false };
  await boss.dispatch(boss.account.updateCompany({ showBreakTimes: false }));
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), day, idOf(eve));
  const started = clock(fresh, { startingTimer: true }, at('08:00', day), idOf(eve), minutesOnly);
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  await isSent(eve);
  goOffline(eve.database());
  const corrected = clock({ ...started, lunchTime: '45' }, {}, at('16:05', day), idOf(boss), minutesOnly, started);
  await boss.dispatch(boss.workDays.editWorkDayTimer(corrected, started));
  await isSent(boss);
  const rested = { ...started, lunchTime: '30' };
  const ended = clock(rested, { endingTimer: true }, at('16:00', day), idOf(eve), minutesOnly, started);
  await eve.dispatch(eve.workDays.stopWorkDayTimer(ended, started));
  const told = vi.fn();
  onTestFinished(eve.workDays.getClockInCache().listenToOverruled(told));
  goOnline(eve.database());
  await isSent(eve);
  const stands = { queryDate: day, lunchTime: '45', duration: 7.25 * HOUR_MS };
  expect((await stored()).find(({ queryDate }) => queryDate === day)).toMatchObject(stands);
  expect(told.mock.calls).toEqual([[expect.objectContaining(stands), idOf(eve), 'break']]);
});

const painting: WorkDayTask = {
  id: 'painting',
  title: 'Painting',
  description: '',
  color: '',
  billable: false,
  billableRate: '',
  modifiesBaseWage: false,
  baseWageModifierType: 'percent',
  baseWageModifierValue: '',
};

test.each([
  ['is longer', '2024-03-26', { duration: 100 * HOUR_MS, startTime: '', endTime: '' }],
  [
    'goes on for days',
    '2024-03-27',
    { duration: HOUR_MS, startTime: at('08:00', '2024-03-27'), endTime: at('08:00', '2024-03-30') },
  ],
])('a task that %s, and that somebody adds to a day past the app, brings no hours', async (_, day, times) => {
  const simple = { ...splitting, timeFormatOption: WorkDayFormats.simple };
  await boss.dispatch(boss.account.updateCompany(simple));
  eve.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { ...company, ...simple } });
  const fresh = buildDefaultWorkDay(company.pin, idOf(eve), day, idOf(eve));
  const started = clock(fresh, { startingTimer: true }, at('08:00', day), idOf(eve), simple);
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  const ended = clock(started, { endingTimer: true }, at('16:00', day), idOf(eve), simple);
  await eve.dispatch(eve.workDays.stopWorkDayTimer(ended, started));
  await isSent(eve);
  const task = { id: 'run', taskId: 'painting', ...times };
  await set(ref(eve.database(), `WorkDaysMaster/${company.pin}/${fresh.id}/tasks`), [task]);
  const data = (await stored()).filter(({ queryDate }) => queryDate === day);
  expect(data).toMatchObject([{ tasks: [task] }]);
  const { duration } = calculateWorkDayTotals({
    data,
    company: { ...company, shiftPremiums: [{ startTime: '22:00:00', endTime: '06:00:00', percentIncrease: '10' }] },
    employees: { [idOf(eve)]: { id: idOf(eve), name: 'Eve', wage: '20' } },
    workDayTasksCache: { painting },
  });
  expect(duration).toBe(8 * HOUR_MS);
});

test('the paid break of a night counts once, also when somebody cuts its halves apart past the app', async () => {
  const day = '2024-03-18';
  await boss.dispatch(boss.account.updateCompany(splitting));
  eve.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  const { submitWorkDayTimer, startStopLunch, stopWorkDayTimer } = eve.workDays;
  const next = addDays(day, 1);
  const presses: [WorkDayEventFlags, string][] = [
    [{ startingLunch: true }, at('22:00', day)],
    [{ endingLunch: true }, at('22:30', day)],
    [{ startingLunch: true }, at('02:00', next)],
    [{ endingLunch: true }, at('02:30', next)],
  ];
  let night = clock(
    buildDefaultWorkDay(company.pin, idOf(eve), day, idOf(eve)),
    { startingTimer: true },
    at('20:00', day),
  );
  await eve.dispatch(submitWorkDayTimer(night));
  for (const [event, time] of presses) {
    const before = night;
    night = clock(before, event, time);
    await eve.dispatch(startStopLunch(night, before));
  }
  await eve.dispatch(stopWorkDayTimer(clock(night, { endingTimer: true }, at('05:00', next)), night));
  await isSent(eve);
  const paidHours = async () => {
    const data = (await stored()).filter(({ queryDate }) => [day, next].includes(queryDate));
    expect(data).toHaveLength(2);
    const paidBreaks = { enabled: true, allPaid: false, durationMins: '30' };
    const employees = { [idOf(eve)]: { id: idOf(eve), name: 'Eve', wage: '20' } };
    const { duration = 0 } = calculateWorkDayTotals({ data, company: { ...company, paidBreaks }, employees });
    return duration / HOUR_MS;
  };
  expect(await paidHours()).toBe(8.5);
  const second = (await stored()).find(({ queryDate }) => queryDate === next);
  await set(ref(eve.database(), `WorkDaysMaster/${company.pin}/${second?.id}/overnightStartId`), null).catch(
    () => undefined,
  );
  expect(await paidHours()).toBe(8.5);
});
