import { goOffline, goOnline, ref, update } from 'firebase/database';
import { onTestFinished, vi } from 'vitest';
import { addDays, HOUR_MS, MINUTE_MS } from '@/domain/dates/dates';
import { WorkDayFormats } from '@/domain/constants';
import type { Company } from '@/domain/records/company';
import type { ClockEventName, WorkDay } from '@/domain/records/workDay';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { findRunsWithin } from '@/domain/workDays/formatWorkDay';
import { ActionTypes } from '@/store/actionTypes';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { constructState, editorReducer } from './editor/editorState';
import type { DoubleHours } from './operations/doubleHours';
import { buildSavedWorkDay } from './provider/buildSavedWorkDay';
import { clock, openApp, splitting, type TestApp } from './testApp';

vi.mock('@/services/device/deviceInfo', () => ({ getDeviceInfo: () => null }));

// What the forms correct, saved as they save it. Every test has days of its own.
const server = await startTestServer();
const boss = await openApp(server);
const eve = await openApp(server);
afterAll(() => server.stop());

let pin: string;
let eveId: string;
let day = '2024-01-01';

/** Hours from 24 on lie in the next days. */
function at(time: string): string {
  const hours = parseInt(time, 10);
  return `${addDays(day, Math.floor(hours / 24))}T${String(hours % 24).padStart(2, '0')}${time.slice(-3)}:00+00:00`;
}

beforeAll(async () => {
  await boss.dispatch(boss.account.signUp('boss@work.test', 'correct horse'));
  pin = boss.getState().activeUser.data.id ?? '';
  await boss.dispatch(boss.account.addCompany({ pin, owner: pin, name: 'Acme' }));
  await eve.dispatch(eve.account.signUp('eve@work.test', 'correct horse'));
  eveId = eve.getState().activeUser.data.id ?? '';
  boss.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin, owner: pin, name: 'Acme' } });
  const link = await boss.dispatch(boss.account.createCompanyInviteLink(pin));
  await eve.account.acceptCompanyInviteLink({ linkId: link?.uid ?? '', name: 'Eve' });
  await setRules(splitting);
});

beforeEach(() => void (day = addDays(day, 14)));

async function setRules(settings: Partial<Company>): Promise<void> {
  await boss.dispatch(boss.account.updateCompany(settings));
  const company: Company = { pin, owner: pin, name: 'Acme', ...splitting, ...settings };
  for (const app of [boss, eve]) app.dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
}

const fresh = (time: string) => buildDefaultWorkDay(pin, eveId, at(time).slice(0, 10), eveId);
const sent = () =>
  vi.waitFor(async () => expect(await eve.workDays.getClockInCache().commitOfflineCache()).toBe(true), 5000);

async function press(app: TestApp, shown: WorkDay, event: ClockEventName, time: string, isOldRelease = false) {
  const isStart = event === 'startingTimer';
  const details = { event, opened: isStart ? null : shown, time: Date.parse(at(time)), employeeId: eveId };
  const built = buildSavedWorkDay(app.getState(), shown, details);
  const { employeeId, timestamp, deviceInfo } = built.editHistory!.at(-1)!;
  // Earlier releases note no presses.
  const entry = { employeeId, timestamp, deviceInfo };
  const pressed = isOldRelease ? { ...built, editHistory: [...built.editHistory!.slice(0, -1), entry] } : built;
  const { submitWorkDayTimer, startStopLunch, stopWorkDayTimer } = app.workDays;
  const save = event === 'endingTimer' ? stopWorkDayTimer : startStopLunch;
  const known = shown.duration > 0 ? shown : undefined;
  await app.dispatch(isStart ? submitWorkDayTimer(pressed, undefined, known) : save(pressed, shown));
  return pressed;
}

async function work(...spans: [start: string, end: string][]): Promise<void> {
  for (const [start, end] of spans) {
    await press(eve, await press(eve, fresh(start), 'startingTimer', start), 'endingTimer', end);
  }
  await sent();
}

const stored = async (): Promise<WorkDay[]> =>
  Object.values(await boss.workDays.fetchWorkDays(pin, addDays(day, -5), addDays(day, 5))).sort((one, other) =>
    `${one.startTime}`.localeCompare(`${other.startTime}`),
  );
const tell = async () =>
  (await stored())
    .filter(({ duration }) => duration > 0)
    .map(({ queryDate, duration }) => `${queryDate.slice(8)}: ${duration / MINUTE_MS}`);
const on = (offset: number, minutes: number) => `${addDays(day, offset).slice(8)}: ${minutes}`;

let corrections = 0;
/** In the shift that begins at a time; a number moves it by so many days. */
async function correct(
  start: string,
  change: number | Partial<WorkDay>,
  entered = {},
  shown?: WorkDay,
  told?: string[],
): Promise<void> {
  const shift = shown ?? (await stored()).find(({ startTime }) => !startTime || startTime === at(start))!;
  const { opened = shift, workDay } =
    typeof change === 'number'
      ? editorReducer(constructState(shift, false), { type: 'date', day: addDays(shift.queryDate, change) })
      : { workDay: { ...shift, ...change } };
  const time = Date.parse(at('100:00')) + ++corrections * MINUTE_MS;
  const { employeeID: employeeId } = workDay;
  const saved = buildSavedWorkDay(boss.getState(), workDay, { opened, time, employeeId, ...entered });
  await boss.dispatch(boss.workDays.editWorkDay(saved, opened, opened, told));
}

test.each<[string, [string, string][], () => Promise<void>, () => string[]]>([
  [
    'is moved to the day before another one',
    [
      ['32:00', '40:00'],
      ['56:00', '64:00'],
    ],
    () => correct('56:00', -2),
    () => [on(0, 480), on(1, 480)],
  ],
  [
    'is moved to the day after another one',
    [
      ['08:00', '16:00'],
      ['32:00', '40:00'],
    ],
    () => correct('08:00', 2),
    () => [on(1, 480), on(2, 480)],
  ],
  [
    'is moved to an earlier hour than another one',
    [
      ['08:00', '12:00'],
      ['13:00', '17:00'],
    ],
    () => correct('13:00', { startTime: at('05:00'), endTime: at('07:00') }),
    () => [on(0, 120), on(0, 240)],
  ],
  [
    'gets a wrong end, and then the right one',
    [
      ['08:00', '12:00'],
      ['13:00', '17:00'],
    ],
    async () => {
      await correct('08:00', { endTime: at('21:00') });
      await correct('08:00', { endTime: at('12:00') });
    },
    () => [on(0, 240), on(0, 240)],
  ],
  [
    'is prolonged over one and into a third, which counts no minute twice',
    [
      ['08:00', '12:00'],
      ['13:00', '14:00'],
      ['15:00', '17:00'],
    ],
    () => correct('08:00', { endTime: at('16:00') }),
    () => [on(0, 480), on(0, 60)],
  ],
  [
    'gets a wrong end, and is moved to another day',
    [
      ['08:00', '12:00'],
      ['13:00', '17:00'],
    ],
    async () => {
      await correct('08:00', { endTime: at('18:00') });
      await correct('08:00', 1);
    },
    () => [on(0, 240), on(1, 600)],
  ],
  [
    'ends later, and the next one, too',
    [
      ['07:00', '11:00'],
      ['11:00', '15:00'],
    ],
    async () => {
      await correct('07:00', { endTime: at('12:00') });
      await correct('12:00', { endTime: at('16:00') });
    },
    () => [on(0, 300), on(0, 240)],
  ],
  [
    'begins earlier, and the one before, too',
    [
      ['07:00', '11:00'],
      ['11:00', '15:00'],
    ],
    async () => {
      await correct('11:00', { startTime: at('10:00') });
      await correct('07:00', { startTime: at('06:00') });
    },
    () => [on(0, 240), on(0, 300)],
  ],
  [
    'is begun before another one by mistake, and deleted',
    [
      ['08:00', '12:00'],
      ['13:00', '17:00'],
    ],
    async () => {
      await correct('13:00', { startTime: at('07:00') });
      const [mistake] = await stored();
      await boss.dispatch(boss.workDays.deleteWorkDay(mistake!));
    },
    () => [on(0, 240)],
  ],
])('the other shifts keep their hours when one %s', async (_, worked, change, expected) => {
  await work(...worked);
  await change();
  expect(await tell()).toEqual(expected());
});

test('a task is there again when the hours are that a correction of another shift had taken', async () => {
  await work(['08:00', '12:00']);
  const activeTask = { id: 'paint', duration: 0, startTime: at('13:00') };
  const begun = await press(eve, { ...fresh('13:00'), activeTask }, 'startingTimer', '13:00');
  await press(eve, begun, 'endingTimer', '17:00');
  await sent();
  const painted = async () =>
    (await stored()).flatMap((shift) => findRunsWithin(shift) ?? []).map(({ duration }) => duration / MINUTE_MS);
  const found = [];
  for (const end of ['15:00', '21:00', '12:00']) {
    await correct('08:00', { endTime: at(end) });
    found.push(await painted());
  }
  expect(found).toEqual([[120], [], [240]]);
});

type Correction = [end: string, minutes: string];

test.each<[string, back: string | undefined, hers: Correction, theirs: Correction, expected: number]>([
  ['one has the break that she forgot to end, the other its end', undefined, ['17:10', '30'], ['17:00', '300'], 510],
  ['one ends it before her break, the other after it', '12:30', ['12:00', '0'], ['16:00', '30'], 450],
])('two forms that were open together correct a shift: %s', async (_, back, hers, theirs, expected) => {
  await setRules({ showBreakTimes: false });
  onTestFinished(() => setRules(splitting));
  const resting = await press(
    eve,
    await press(eve, fresh('08:00'), 'startingTimer', '08:00'),
    'startingLunch',
    '12:00',
  );
  await press(eve, back ? await press(eve, resting, 'endingLunch', back) : resting, 'endingTimer', '17:10');
  await sent();
  const [shown] = await stored();
  for (const [end, lunchTime] of [hers, theirs]) await correct('08:00', { endTime: at(end), lunchTime }, {}, shown);
  expect(await tell()).toEqual([on(0, expected)]);
});

const enter = (start: string, end: string, when = '90:00', employeeId = eveId) => {
  const entered = { ...fresh(start), startTime: at(start), endTime: at(end), lunchTime: '0' };
  const saved = buildSavedWorkDay(boss.getState(), entered, { time: Date.parse(at(when)), employeeId });
  return boss.dispatch(boss.workDays.addWorkDay(saved));
};

/** Presses until it is saved, and tells how many questions that takes. */
async function countQuestions(start: string, change: number | Partial<WorkDay>): Promise<number> {
  const told: string[] = [];
  for (let count = 0; ; count++) {
    const error = await correct(start, change, {}, undefined, told).then(
      () => undefined,
      (thrown: DoubleHours) => thrown,
    );
    if (!error) return count;
    expect(error.message).toBe('double-hours');
    told.push(...error.found.map(({ id }) => id));
  }
}

async function pay(start: string): Promise<void> {
  const paid = (await stored()).filter(({ startTime }) => startTime === at(start));
  await boss.dispatch(boss.workDays.payWorkDays(paid, eveId, { start: day, end: day }, true));
}

test.each<
  [string, questions: number, () => Promise<unknown>, start: string, () => number | Partial<WorkDay>, () => string[]]
>([
  [
    'begins earlier, over typed hours',
    1,
    () => enter('11:30', '12:30').then(() => work(['12:30', '13:30'])),
    '12:30',
    () => ({ startTime: at('11:00') }),
    () => [on(0, 150), on(0, 60)],
  ],
  [
    'ends later, over paid hours',
    1,
    () => work(['08:00', '12:00'], ['13:00', '17:00']).then(() => pay('13:00')),
    '08:00',
    () => ({ endTime: at('14:00') }),
    () => [on(0, 360), on(0, 240)],
  ],
  [
    'was typed, and ends later over clocked hours',
    1,
    () => work(['12:00', '14:00']).then(() => enter('08:00', '12:00')),
    '08:00',
    () => ({ endTime: at('13:00') }),
    () => [on(0, 300), on(0, 120)],
  ],
  [
    'ends later, over hours that are clocked and make room',
    0,
    () => work(['08:00', '12:00'], ['12:00', '14:00']),
    '08:00',
    () => ({ endTime: at('13:00') }),
    () => [on(0, 300), on(0, 60)],
  ],
  [
    'begins before midnight, over hours that are clocked and make room',
    0,
    () => work(['20:00', '24:30'], ['24:30', '30:00']),
    '24:30',
    () => ({ date: day, startTime: at('23:00') }),
    () => [on(0, 180), on(0, 60), on(1, 360)],
  ],
  [
    'goes on into a typed morning',
    1,
    () => enter('30:00', '34:00').then(() => work(['20:00', '23:00'])),
    '20:00',
    () => ({ endTime: at('32:00') }),
    () => [on(0, 240), on(1, 240), on(1, 480)],
  ],
  [
    'is moved to a day that has its hours',
    1,
    () => enter('08:00', '12:00').then(() => enter('32:00', '36:00')),
    '32:00',
    () => -1,
    () => [on(0, 240), on(0, 240)],
  ],
  [
    'was clocked, and is moved to a day that was clocked, too',
    1,
    () => work(['08:00', '16:00'], ['33:00', '41:00']),
    '33:00',
    () => -1,
    () => [on(0, 480), on(0, 480)],
  ],
  [
    'ends later, and shares hours with one that was moved to its day',
    1,
    () => work(['08:00', '16:00'], ['33:00', '41:00']).then(() => correct('33:00', -1)),
    '08:00',
    () => ({ endTime: at('17:00') }),
    () => [on(0, 540), on(0, 480)],
  ],
  [
    'is given to somebody who has hours of that time',
    1,
    () => enter('08:00', '12:00').then(() => enter('09:00', '13:00', '90:00', pin)),
    '08:00',
    () => ({ employeeID: pin }),
    () => [on(0, 240), on(0, 240)],
  ],
  [
    'shares hours already, and becomes shorter',
    0,
    () => enter('11:00', '13:00').then(() => enter('10:00', '14:00')),
    '10:00',
    () => ({ endTime: at('12:30'), jobId: 'roof' }),
    () => [on(0, 150), on(0, 120)],
  ],
])('whoever corrects a shift that %s gets %i questions', async (_, questions, arrange, start, change, expected) => {
  await arrange();
  expect([await countQuestions(start, change()), await tell()]).toEqual([questions, expected()]);
});

test.each(['before', 'after', 'with the clock-out'])(
  'hours that the office has typed for a forgotten clock stand for it, heard of %s, when she clocks out the next day',
  async (heard) => {
    if (heard !== 'before') goOffline(eve.database());
    const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
    if (heard === 'before') await sent();
    await enter('08:00', '16:00', '17:00');
    if (heard === 'after') {
      goOnline(eve.database());
      await sent();
    }
    // 24 hours after she has clocked in, and less than 16 after the typed end.
    await press(eve, started, 'endingTimer', '31:00');
    goOnline(eve.database());
    await sent();
    expect(await tell()).toEqual([on(0, 480)]);
    expect((await stored()).filter(({ startDate }) => startDate)).toEqual([]);
  },
);

test('the hours of a visit that ended as she clocked in do not stand for the day that she forgot to end', async () => {
  const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
  await sent();
  await enter('07:00', '08:05', '09:00');
  await press(eve, started, 'endingTimer', '32:00');
  await sent();
  expect(await tell()).toEqual([on(0, 65), on(0, 960), on(1, 480)]);
});

test.each<[string, [string, string][]]>([
  ['a short day', [['08:00', '13:00']]],
  [
    'a day in three visits',
    [
      ['08:00', '10:00'],
      ['10:30', '13:00'],
      ['13:30', '16:00'],
    ],
  ],
])('the office types %s in the evening: the clock that she forgot to end adds nothing', async (_, visits) => {
  const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
  await sent();
  for (const [start, end] of visits) await enter(start, end, '20:00');
  const typed = await tell();
  await press(eve, started, 'endingTimer', '31:00');
  await sent();
  expect(await tell()).toEqual(typed);
});

test('a forgotten clock can be ended when typed hours were moved to its day', async () => {
  const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
  await sent();
  await enter('33:30', '40:00');
  await correct('33:30', -1, { time: Date.parse(at('33:00')) });
  await press(eve, started, 'endingTimer', '34:00');
  await sent();
  expect(await tell()).toEqual([on(0, 90), on(0, 390)]);
});

test('a shift that runs again, because its owner has gone on elsewhere, has no hours until it is over', async () => {
  const shown = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
  await press(eve, shown, 'endingTimer', '12:00');
  await sent();
  await press(eve, shown, 'startingLunch', '13:00');
  await sent();
  expect(await stored()).toMatchObject([{ startDate: at('08:00'), duration: 0 }]);
});

test('hours that were typed into the wrong day, and moved, leave the break of that day as it was', async () => {
  await withRules({ showBreakTimes: false });
  const started = await press(eve, fresh('32:00'), 'startingTimer', '32:00');
  const resting = await press(eve, started, 'startingLunch', '36:00');
  await press(eve, await press(eve, resting, 'endingLunch', '36:30'), 'endingTimer', '40:00');
  await sent();
  await enter('33:00', '40:00');
  await correct('33:00', -1);
  expect(await tell()).toEqual([on(0, 420), on(1, 450)]);
});

test('a note that arrives after the office has typed the hours of its visit stands with these, not with the visit before', async () => {
  // Of two shifts that a clock touches, the one that is read last.
  const before = await press(eve, { ...fresh('08:00'), id: 'f'.repeat(36) }, 'startingTimer', '08:00');
  await press(eve, before, 'endingTimer', '10:00');
  await sent();
  goOffline(eve.database());
  const notes = [{ id: 'pills', text: 'Has taken her pills' }];
  const visit = await press(eve, { ...fresh('10:00'), notes }, 'startingTimer', '10:00');
  await press(eve, visit, 'endingTimer', '12:00');
  await enter('10:00', '12:00');
  goOnline(eve.database());
  await sent();
  expect((await stored()).map((shift) => shift.notes ?? [])).toEqual([[], notes]);
});

test.each([
  ['is that of the last visit', '17:00', 270],
  ['ends no visit that still goes on', '19:00', 390],
])('the end that the office gives to a clock, where her phone had no signal since, %s', async (_, left, expected) => {
  const visit = async (jobId: string, start: string, end: string) =>
    press(eve, await press(eve, { ...fresh(start), jobId }, 'startingTimer', start), 'endingTimer', end);
  const first = await press(eve, { ...fresh('08:00'), jobId: 'first' }, 'startingTimer', '08:00');
  await sent();
  goOffline(eve.database());
  await press(eve, first, 'endingTimer', '10:00');
  await visit('second', '10:00', '12:00');
  await visit('third', '12:30', left);
  await press(boss, first, 'endingTimer', '18:00');
  await correct('08:00', { endTime: at('17:00') }, { time: Date.parse(at('18:05')) });
  goOnline(eve.database());
  await sent();
  const hours = (await stored()).map(({ jobId, duration }) => [jobId, duration / MINUTE_MS]);
  expect(hours).toEqual([
    ['first', 120],
    ['second', 120],
    ['third', expected],
  ]);
});

test('a form that was opened before her Clock Out and her next visit arrived counts none of these hours twice', async () => {
  const first = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
  await sent();
  goOffline(eve.database());
  await press(eve, first, 'endingTimer', '10:00');
  await press(eve, await press(eve, fresh('12:00'), 'startingTimer', '12:00'), 'endingTimer', '17:00');
  await press(boss, first, 'endingTimer', '18:00');
  const [shown] = await stored();
  goOnline(eve.database());
  await sent();
  await correct('08:00', { startTime: at('07:30'), endTime: at('17:00') }, { time: Date.parse(at('18:05')) }, shown);
  expect(await tell()).toEqual([on(0, 150), on(0, 300)]);
});

test('the office corrects what it has typed for somebody in another time zone, who has clocked before that', async () => {
  const there = (time: string) => at(time).replace('+00:00', '-05:00');
  const started = clock(fresh('08:00'), { startingTimer: true }, there('08:00'));
  await eve.dispatch(eve.workDays.submitWorkDayTimer(started));
  await eve.dispatch(eve.workDays.stopWorkDayTimer(clock(started, { endingTimer: true }, there('12:00')), started));
  await sent();
  await enter('14:00', '16:00');
  await correct('14:00', { endTime: at('17:00') });
  expect(await tell()).toEqual([on(0, 240), on(0, 180)]);
});

test.each(['16:00', '16:10'])(
  'the break that the office enters, which has ended her clock at %s, stands',
  async (ended) => {
    const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
    await sent();
    goOffline(eve.database());
    const back = await press(eve, await press(eve, started, 'startingLunch', '12:00'), 'endingLunch', '12:30');
    await press(eve, back, 'endingTimer', '16:00');
    await press(boss, started, 'endingTimer', ended);
    const entered = { startTime: at('13:00'), endTime: at('13:30'), duration: 30 * MINUTE_MS };
    await correct('08:00', { breaks: [entered], lunchTime: '30' });
    goOnline(eve.database());
    await sent();
    expect(await stored()).toMatchObject([{ duration: 450 * MINUTE_MS, breaks: [entered] }]);
  },
);

const hoursAlone = { timeFormatOption: WorkDayFormats.simple };

async function withRules(settings: Partial<Company>): Promise<void> {
  await setRules(settings);
  onTestFinished(() => setRules({ ...splitting, minimumStartTime: null }));
}

test.each([
  ['lower since the evening before', 5, -5, 297, false],
  ['lower only since noon', 5, 12, 240, false],
  ['higher since the evening before', 7, -5, 180, false],
  ['higher since the evening before, and arrives in time', 7, -5, 180, true],
])(
  'a clock-in without a signal counts by the earliest start of its morning, which is %s',
  async (_, hours, since, length, isHeard) => {
    await withRules({ minimumStartTime: { hours: 6, minutes: 0 } });
    goOffline(eve.database());
    const minimumStartTimeSince = Date.parse(at('00:00')) + since * HOUR_MS;
    await boss.dispatch(boss.account.updateCompany({ minimumStartTime: { hours, minutes: 0 }, minimumStartTimeSince }));
    const started = await press(eve, fresh('05:03'), 'startingTimer', '05:03');
    expect(started.startDate).toBe(at('06:00'));
    if (isHeard) {
      goOnline(eve.database());
      await sent();
    }
    await press(eve, started, 'endingTimer', '10:00');
    goOnline(eve.database());
    await sent();
    expect(await tell()).toEqual([on(0, length)]);
  },
);

test('hours alone: the sum that the office has entered stands when her own clock-out arrives', async () => {
  await withRules(hoursAlone);
  const started = await press(eve, fresh('07:00'), 'startingTimer', '07:00');
  await sent();
  goOffline(eve.database());
  await press(eve, started, 'endingTimer', '16:10');
  await press(boss, started, 'endingTimer', '18:00');
  await correct('07:00', {}, { hours: '8', minutes: '0' });
  goOnline(eve.database());
  await sent();
  expect(await tell()).toEqual([on(0, 480)]);
});

test('hours alone: the sum that the office enters for the morning leaves the afternoon, which its form did not show', async () => {
  await withRules(hoursAlone);
  const morning = await press(eve, await press(eve, fresh('07:00'), 'startingTimer', '07:00'), 'endingTimer', '12:00');
  await sent();
  const [shown] = await stored();
  await press(eve, await press(eve, morning, 'startingTimer', '13:00'), 'endingTimer', '16:00');
  await sent();
  await correct('07:00', {}, { hours: '4', minutes: '0' }, shown);
  expect(await tell()).toEqual([on(0, 420)]);
});

test('hours alone: a day that goes on without a connection counts its runs, and not the hours between them', async () => {
  await withRules(hoursAlone);
  const started = await press(eve, fresh('07:00'), 'startingTimer', '07:00');
  await sent();
  goOffline(eve.database());
  const morning = await press(eve, started, 'endingTimer', '10:00');
  await press(eve, await press(eve, morning, 'startingTimer', '14:00'), 'endingTimer', '16:00');
  goOnline(eve.database());
  await sent();
  expect(await tell()).toEqual([on(0, 300)]);
});

test('a day with times goes on where the company has gone over to hours alone', async () => {
  const morning = await press(eve, await press(eve, fresh('08:00'), 'startingTimer', '08:00'), 'endingTimer', '12:00');
  await sent();
  await withRules(hoursAlone);
  const again = await press(eve, morning, 'startingTimer', '13:00');
  await sent();
  await press(eve, again, 'endingTimer', '15:00');
  await sent();
  expect((await tell()).sort()).toEqual([on(0, 120), on(0, 240)]);
});

test('hours alone: what she has worked since the office has moved her morning to the day before stays on its day', async () => {
  await withRules(hoursAlone);
  const morning = await press(eve, await press(eve, fresh('08:00'), 'startingTimer', '08:00'), 'endingTimer', '12:00');
  await sent();
  goOffline(eve.database());
  await press(eve, await press(eve, morning, 'startingTimer', '13:00'), 'endingTimer', '15:00');
  await correct('08:00', -1, { hours: '4', minutes: '0' });
  goOnline(eve.database());
  await sent();
  expect((await tell()).sort()).toEqual([on(-1, 240), on(0, 120)]);
});

test('hours alone: what is clocked on a morning that was given to somebody else meanwhile stays with her', async () => {
  await withRules(hoursAlone);
  const morning = await press(eve, await press(eve, fresh('08:00'), 'startingTimer', '08:00'), 'endingTimer', '12:00');
  await sent();
  await correct('08:00', {}, { employeeId: pin, hours: '4', minutes: '0' });
  await press(boss, await press(boss, morning, 'startingTimer', '13:00'), 'endingTimer', '15:00');
  const worked = (await stored()).map(({ employeeID, duration }) => [employeeID, duration / MINUTE_MS]);
  expect(Object.fromEntries(worked)).toEqual({ [pin]: 240, [eveId]: 120 });
});

test('hours alone: what had not arrived when the office corrected the sum comes on top of that', async () => {
  await withRules(hoursAlone);
  const morning = await press(eve, await press(eve, fresh('08:00'), 'startingTimer', '08:00'), 'endingTimer', '12:00');
  await sent();
  goOffline(eve.database());
  await press(eve, await press(eve, morning, 'startingTimer', '13:00'), 'endingTimer', '15:00');
  await correct('08:00', {}, { hours: '3', minutes: '30' });
  goOnline(eve.database());
  await sent();
  expect(await tell()).toEqual([on(0, 330)]);
});

test('times that the office enters for a day which was recorded in hours alone stand for all of its runs', async () => {
  await withRules(hoursAlone);
  const morning = await press(eve, await press(eve, fresh('08:00'), 'startingTimer', '08:00'), 'endingTimer', '12:00');
  const again = await press(eve, morning, 'startingTimer', '13:00');
  await sent();
  goOffline(eve.database());
  await press(eve, again, 'endingTimer', '15:00');
  await press(boss, again, 'endingTimer', '15:10');
  await setRules({});
  await correct('08:00', { startTime: at('10:00'), endTime: at('15:00'), lunchTime: '0' });
  goOnline(eve.database());
  await sent();
  expect(await tell()).toEqual([on(0, 300)]);
});

test.each<[string, Partial<Company>, () => Partial<WorkDay>, object?]>([
  ['with times', {}, () => ({ startTime: at('08:00'), endTime: at('16:00') })],
  ['without times', hoursAlone, () => ({}), { hours: '8', minutes: '0' }],
])(
  'hours %s that were typed into the day before, and moved, stand for the clock of their day',
  async (_, rules, typed, entered) => {
    await withRules(rules);
    const time = Date.parse(at('18:00'));
    const details = { time, employeeId: eveId, ...entered };
    const saved = buildSavedWorkDay(boss.getState(), { ...fresh('08:00'), ...typed() }, details);
    await boss.dispatch(boss.workDays.addWorkDay(saved));
    goOffline(eve.database());
    await press(eve, await press(eve, fresh('32:00'), 'startingTimer', '32:00'), 'endingTimer', '40:00');
    await correct('08:00', 1, entered);
    goOnline(eve.database());
    await sent();
    expect(await tell()).toEqual([on(1, 480)]);
  },
);

test('hours alone: a moved day stays where it is when an earlier clock-in of another device arrives', async () => {
  await withRules(hoursAlone);
  goOffline(eve.database());
  await press(eve, fresh('07:50'), 'startingTimer', '07:50');
  await press(boss, await press(boss, fresh('08:00'), 'startingTimer', '08:00'), 'endingTimer', '12:00');
  await correct('08:00', -1, { hours: '4', minutes: '0' });
  goOnline(eve.database());
  await sent();
  expect(await tell()).toEqual([on(-1, 250)]);
});

test('a shift that an earlier release has ended stays as it is when she clocks in the next morning', async () => {
  const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
  await sent();
  await press(boss, started, 'endingTimer', '16:00', true);
  await press(eve, fresh('32:00'), 'startingTimer', '32:00');
  await sent();
  expect(await tell()).toEqual([on(0, 480)]);
});

test('hours alone: a day that an earlier release has ended goes on with its hours', async () => {
  await withRules(hoursAlone);
  const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
  const ended = await press(eve, started, 'endingTimer', '12:00', true);
  await sent();
  await press(eve, await press(eve, ended, 'startingTimer', '13:00'), 'endingTimer', '15:00');
  await sent();
  expect((await tell()).sort()).toEqual([on(0, 120), on(0, 240)]);
});

test('hours alone: her own clock-out counts once when an earlier release has ended the day before that arrives', async () => {
  await withRules(hoursAlone);
  const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
  await sent();
  goOffline(eve.database());
  await press(eve, started, 'endingTimer', '12:00');
  await press(boss, started, 'endingTimer', '12:30', true);
  goOnline(eve.database());
  await sent();
  expect(await tell()).toEqual([on(0, 240)]);
});

test.each<[string, () => Promise<void>, () => string[]]>([
  [
    'the office clocks her out where her phone is ahead, a few minutes after she has come',
    async () => {
      const started = await press(eve, fresh('08:15'), 'startingTimer', '08:15');
      await sent();
      await press(boss, started, 'endingTimer', '08:10');
      expect((await stored()).filter(({ startDate }) => startDate)).toEqual([]);
    },
    () => [],
  ],
  [
    'the office ends a break that began by a phone which is ahead',
    async () => {
      const started = await press(eve, fresh('08:00'), 'startingTimer', '08:00');
      const resting = await press(eve, started, 'startingLunch', '12:30');
      await sent();
      const back = await press(boss, resting, 'endingLunch', '12:20');
      await press(eve, back, 'endingTimer', '16:00');
      await sent();
    },
    () => [on(0, 480)],
  ],
  [
    'her phone is put right at noon, and the office corrects the morning',
    async () => {
      await work(['09:00', '13:00'], ['12:30', '17:00']);
      await correct('09:00', { startTime: at('08:00'), endTime: at('12:00') });
    },
    () => [on(0, 240), on(0, 270)],
  ],
])('what comes later counts as later, whatever the clocks of devices say: %s', async (_, change, expected) => {
  await change();
  expect(await tell()).toEqual(expected());
});

test.each([
  ['with a connection', () => eve, true],
  ['without a connection', () => eve, false],
  ['when a foreman clocks her in, whose phone has not read the first one', () => boss, true],
])(
  'a task that begins with the second clock of a night counts before the earliest start, too: %s',
  async (_how, by, isOnline) => {
    await withRules({ minimumStartTime: { hours: 6, minutes: 0 } });
    await work(['22:00', '25:50']);
    if (!isOnline) goOffline(eve.database());
    const activeTask = { id: 'plowing', duration: 0, startTime: at('26:00') };
    const pressed = await press(by(), { ...fresh('26:00'), activeTask }, 'startingTimer', '26:00');
    const findRunning = async () => (await stored()).find(({ startDate }) => startDate)!;
    const shown = isOnline ? await vi.waitUntil(findRunning, 5000) : pressed;
    await press(eve, shown, 'endingTimer', '29:00');
    goOnline(eve.database());
    await sent();
    const [shift] = (await stored()).filter(({ id }) => id === pressed.id);
    expect(shift).toMatchObject({ startTime: at('26:00'), tasks: [{ taskId: 'plowing', duration: 180 * MINUTE_MS }] });
  },
);

test('hours are deleted at once beside histories that somebody has filled by hand with thousands of clocks', async () => {
  const ids = Array.from({ length: 4 }, (_, index) => `${day}-${index}`);
  for (const id of ids) {
    const pressed = (clock: number) => ({ event: 'startingTimer', clock: `${id}-${clock}`, time: at('09:00') });
    const editHistory = Array.from({ length: 900 }, (_, index) => ({
      employeeId: eveId,
      timestamp: Date.parse(at('18:00')) + index,
      ...(index > 0 && pressed(index)),
    }));
    const typed = { ...fresh('08:00'), id, startTime: at('08:00'), endTime: at('16:00'), editHistory };
    await update(ref(eve.database()), {
      [`WorkDaysMaster/${pin}/${id}`]: typed,
      [`WorkDays/${pin}/${eveId}/${id}`]: { queryDate: day, updatedAt: 1, noted: 0 },
    });
  }
  const shift = (await stored()).find(({ id }) => id === ids[0])!;
  const since = process.cpuUsage();
  await boss.dispatch(boss.workDays.deleteWorkDay(shift));
  expect(process.cpuUsage(since).user / 1000).toBeLessThan(5000);
  expect((await stored()).map(({ id }) => id).toSorted()).toEqual(ids.slice(1));
});
