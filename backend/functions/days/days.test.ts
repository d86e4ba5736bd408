import { vi } from 'vitest';
import type { Schedule } from '@/domain/records/schedule';
import type { WorkDay } from '@/domain/records/workDay';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer();
afterAll(server.stop);
const { database } = await import('../shared/firebase');
const { markWorkDay, readWorkDays, recordOf } = await import('./workDayMarks');
const { markSchedule } = await import('./scheduleMarks');

const [MON, TUE, WED] = ['2024-03-04', '2024-03-05', '2024-03-06'] as const;

/** A company of its own for every test. */
let pin = '';
beforeEach(async () => {
  pin = `company-${crypto.randomUUID()}`;
  await database.ref(`Companies/${pin}`).set({ pin, owner: 'boss', name: 'Acme' });
});

const at = async (path: string) => {
  await server.idle();
  return (await database.ref(path).get()).val();
};
const marks = () => at(`RecordedDates/${pin}`);

function makeWorkDay(id: string, fields: Partial<WorkDay> = {}): WorkDay {
  return { id, employeeID: 'ann', date: MON, queryDate: MON, duration: 60, jobId: 'roof', ...fields };
}

/** Record and index change together, as the app writes them. */
const saveWorkDay = (id: string, workDay: WorkDay | null, employeeID = workDay?.employeeID ?? 'ann') =>
  database.ref().update({
    [`WorkDaysMaster/${pin}/${id}`]: workDay,
    [`WorkDays/${pin}/${employeeID}/${id}`]: workDay && { queryDate: workDay.queryDate, updatedAt: 1 },
  });

test('the work days of a range come as the SDK would read them', async () => {
  const breaks = [{ startTime: 'ten' }, { startTime: 'twelve' }];
  const workDay = makeWorkDay('a', {
    breaks,
    startLocation: 'Straße "5"',
    startPosition: { latitude: 1, longitude: 2 },
  });
  await saveWorkDay('a', workDay);
  await saveWorkDay('b', makeWorkDay('b', { queryDate: TUE }));
  await saveWorkDay('c', makeWorkDay('c', { queryDate: WED }));
  expect(await readWorkDays(pin, { start: MON, end: TUE })).toEqual([workDay, makeWorkDay('b', { queryDate: TUE })]);
  expect(await readWorkDays(pin, { start: '2024-04-01', end: '2024-04-02' })).toEqual([]);
});

describe('the marks of work days', () => {
  test('hold up nobody where somebody has thousands on one day, each for a job of its own', () => {
    const workDays = Array.from({ length: 5000 }, (_, i) => makeWorkDay(`w${i}`, { jobId: `j${i}` }));
    const start = performance.now();
    expect(recordOf(workDays).userTotals).toEqual({ ann: { duration: 5000 * 60 } });
    expect(performance.now() - start).toBeLessThan(1000);
  });

  test('are not worked out anew for each of many that are filed at once', async () => {
    const ids = Array.from({ length: 200 }, (_, i) => `w${i}`);
    const reads = vi.spyOn(database, 'ref');
    const records = ids.map((id) => [`WorkDaysMaster/${pin}/${id}`, makeWorkDay(id)]);
    const entries = ids.map((id) => [`WorkDays/${pin}/ann/${id}`, { queryDate: MON, updatedAt: 1 }]);
    await database.ref().update(Object.fromEntries([...records, ...entries]));
    expect((await marks())[MON].userTotals).toEqual({ ann: { duration: 200 * 60 } });
    expect(reads.mock.calls.filter(([path]) => path === `WorkDays/${pin}/ann`).length).toBeLessThan(10);
    reads.mockRestore();
  });

  test('follow a work day through its life', async () => {
    await saveWorkDay('a', makeWorkDay('a'));
    await saveWorkDay('b', makeWorkDay('b', { duration: 30, jobId: '' }));
    await saveWorkDay('c', makeWorkDay('c', { employeeID: 'ben' }));
    expect(await marks()).toEqual({
      [MON]: {
        date: MON,
        user: { ann: ['a', 'b'], ben: ['c'] },
        userTotals: { ann: { duration: 90 }, ben: { duration: 60 } },
        job: { roof: expect.arrayContaining(['a', 'c']) },
        jobTotals: { roof: { ann: { duration: 60 }, ben: { duration: 60 } } },
      },
    });
    await saveWorkDay('c', null, 'ben');
    await saveWorkDay('b', null);
    await saveWorkDay('a', makeWorkDay('a', { queryDate: TUE, jobId: 'shed', duration: 45 }));
    expect(await marks()).toEqual({
      [TUE]: {
        date: TUE,
        user: { ann: ['a'] },
        userTotals: { ann: { duration: 45 } },
        job: { shed: ['a'] },
        jobTotals: { shed: { ann: { duration: 45 } } },
      },
    });
  });

  test('stand whatever a member has named as the job or left out', async () => {
    const { duration: _, ...untimed } = makeWorkDay('a', { jobId: 'constructor' });
    await database.ref().update({
      [`WorkDaysMaster/${pin}/a`]: untimed,
      [`WorkDays/${pin}/ann/a`]: { queryDate: MON },
    });
    await saveWorkDay('b', makeWorkDay('b', { jobId: '__proto__' }));
    expect((await marks())[MON]).toMatchObject({ user: { ann: ['a', 'b'] }, userTotals: { ann: { duration: 60 } } });
  });

  test('are the same after events that come twice, late, out of order and at once', async () => {
    const versions = [
      null,
      makeWorkDay('a'),
      makeWorkDay('a', { queryDate: TUE }),
      makeWorkDay('a', { jobId: 'shed' }),
    ];
    await saveWorkDay('a', versions.at(-1) ?? null);
    const expected = await marks();
    const events = versions.slice(1).map((after, index) => [versions[index] ?? null, after ?? null] as const);
    const replay = [...events.toReversed(), ...events];
    for (const [before, after] of replay) await markWorkDay(pin, 'a', before, after);
    await Promise.all(replay.map(([before, after]) => markWorkDay(pin, 'a', before, after)));
    expect(await marks()).toEqual(expected);
    expect(expected[MON].job).toEqual({ shed: ['a'] });
  });

  test('stand for everybody of a crew that clocks in at once', async () => {
    const crew = Array.from({ length: 60 }, (_, index) => `p${index}`);
    await Promise.all(crew.map((uid) => saveWorkDay(`day-${uid}`, makeWorkDay(`day-${uid}`, { employeeID: uid }))));
    const { user, job } = (await marks())[MON];
    expect(Object.keys(user)).toHaveLength(60);
    expect(job.roof.toSorted()).toEqual(crew.map((uid) => `day-${uid}`).toSorted());
  });

  test('lead nowhere but to their own day', async () => {
    await saveWorkDay('a', makeWorkDay('a', { jobId: '../../x' }));
    await database.ref(`WorkDaysMaster/${pin}/b`).set({ ...makeWorkDay('b'), queryDate: '../Companies' });
    expect(Object.keys(await marks())).toEqual([MON]);
  });

  test('do not come back after the company is gone', async () => {
    await saveWorkDay('a', makeWorkDay('a'));
    await marks();
    await database.ref().update({ [`Companies/${pin}`]: null, [`RecordedDates/${pin}`]: null });
    await markWorkDay(pin, 'a', null, makeWorkDay('a'));
    expect(await marks()).toBeNull();
  });
});

describe('the days of schedules', () => {
  const schedule: Schedule = {
    id: 's',
    startDate: MON,
    endDate: WED,
    weekDays: [1, 2, 3],
    repeating: false,
    startTime: '',
    startHourMin: 8,
    jobId: 'roof',
    address: '',
    employeeIds: ['ann', 'ben'],
    updatedAt: 1,
    changes: { [TUE]: { employeeIds: ['cem'] } },
  };
  const save = (saved: Schedule | null) => database.ref(`Schedules/${pin}/s`).set(saved);
  const dates = () => at(`ScheduleDates/${pin}`);
  const everyDay = { user: { ann: ['s'], ben: ['s'] }, job: { roof: ['s'] } };

  test('follow a schedule through its life', async () => {
    await save(schedule);
    expect(await dates()).toEqual({ [MON]: { s: 1 }, [TUE]: { s: 1 }, [WED]: { s: 1 } });
    expect(await marks()).toEqual({
      [MON]: { date: MON, schedule: everyDay },
      [TUE]: { date: TUE, schedule: { user: { cem: ['s'] }, job: { roof: ['s'] } } },
      [WED]: { date: WED, schedule: everyDay },
    });
    const later = { ...schedule, updatedAt: 2, deletedDates: [TUE], jobId: '', employeeIds: ['ann'] };
    await save(later);
    // Events that come late or twice change nothing.
    await Promise.all([markSchedule(pin, 's', null, schedule), markSchedule(pin, 's', schedule, later)]);
    expect(await dates()).toEqual({ [MON]: { s: 2 }, [WED]: { s: 2 } });
    expect(await marks()).toEqual({
      [MON]: { date: MON, schedule: { user: { ann: ['s'] } } },
      [WED]: { date: WED, schedule: { user: { ann: ['s'] } } },
    });
    await save(null);
    expect([await dates(), await marks()]).toEqual([null, null]);
  });

  test('are mended at night where something was missed', async () => {
    const { checkDays } = await import('./check');
    const range = { start: MON, end: WED };
    await saveWorkDay('a', makeWorkDay('a'));
    await save(schedule);
    const [days, stored] = [await dates(), await marks()];
    expect(await checkDays(pin, range)).toEqual([]);
    await database.ref().update({
      [`RecordedDates/${pin}/${MON}/user/ann`]: null,
      [`RecordedDates/${pin}/${MON}/job/roof`]: ['gone'],
      [`RecordedDates/${pin}/${TUE}/schedule`]: null,
      [`RecordedDates/${pin}/${WED}/timeOff/ben`]: ['gone'],
      [`ScheduleDates/${pin}/${WED}`]: { gone: 1 },
    });
    expect(await checkDays(pin, range)).toEqual([MON, TUE, WED]);
    expect([await dates(), await marks()]).toEqual([days, stored]);
  });
});
