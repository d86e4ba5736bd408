import { vi } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import type { TotalsData } from '@/domain/records/totals';
import type { WorkDay } from '@/domain/records/workDay';
import { buildWorkDayTotalsCacheHash } from '@/domain/totals/cacheHash';
import { call, found, join } from '../companies/testCompany';
import { startTestServer } from '../shared/testServer';
import { calculateReadable } from './readable';
import { compactTotals, withoutCosts } from './storedTotals';

const server = await startTestServer();
afterAll(server.stop);
const { database, firestore } = await import('../shared/firebase');
const { deleteOldTotals } = await import('./cache');

const march = { start: '2024-03-01', end: '2024-03-31' };

/** A company whose owner earns 50 an hour and Ann 20, with ten hours of each in a week with overtime from 8 on. */
async function prepare() {
  const { owner, pin } = await found(server.connect);
  const ann = await join(server.connect, owner);
  const overtimeSettings = { enabled: true, type: 'weekly', cutOffHours: 8, percentIncrease: 2 };
  await database.ref().update({
    [`Wages/${pin}/${ann.uid}`]: '20',
    [`Companies/${pin}/overtimeSettings`]: overtimeSettings,
    // A Thursday: its week begins in February.
    ...workDay(pin, 'feb', pin, '2024-02-29', 8),
    ...workDay(pin, 'own', pin, '2024-03-01', 10),
    ...workDay(pin, 'ann', ann.uid, '2024-03-05', 10, { jobId: 'roof' }),
  });
  await server.idle();
  const documentOf = (name: string, scope: object = {}) =>
    firestore.doc(`CacheData/${pin}/${name}/${buildWorkDayTotalsCacheHash({ companyPin: pin, ...march, ...scope })}`);
  const stored = async (name = 'WorkDayTotals', scope?: object) =>
    (await documentOf(name, scope).get()).data() as TotalsData | undefined;
  const ask = (who = owner, scope: object = {}) =>
    call(who, 'getWorkDayTotals', { companyPin: pin, ...march, ...scope });
  return { owner, ann, pin, ask, stored, documentOf };
}

function workDay(
  pin: string,
  id: string,
  employeeID: string,
  day: string,
  hours: number,
  more: Partial<WorkDay> = {},
): Record<string, unknown> {
  const record: WorkDay = { id, employeeID, date: day, queryDate: day, duration: hours * HOUR_MS, ...more };
  const entry = { queryDate: day, updatedAt: 1 };
  return {
    [`WorkDaysMaster/${pin}/${id}`]: record,
    [`WorkDays/${pin}/${employeeID}/${id}`]: entry,
    ...(more.jobId && { [`WorkDaysJob/${pin}/${more.jobId}/${id}`]: entry }),
  };
}

test('totals hold the hours and costs of a range and follow every change in place', async () => {
  const { owner, ann, pin, ask, stored, documentOf } = await prepare();
  expect(await ask()).toBeNull();
  const totals = await stored();
  // The owner's ten hours are all overtime, Ann's last two.
  expect(totals).toMatchObject({ duration: 20 * HOUR_MS, cost: 10 * 100 + 8 * 20 + 2 * 40 });
  expect(totals?.employeeTotals?.[ann.uid]).toMatchObject({ duration: 10 * HOUR_MS, overtimeCost: 80 });

  await database.ref().update(workDay(pin, 'ann', ann.uid, '2024-03-05', 8, { jobId: 'roof' }));
  await vi.waitFor(async () => expect(await stored()).toMatchObject({ cost: 1160 }), 4_000);
  // The machine's clock was ahead.
  await documentOf('WorkDayTotalsAsked').update({ calculatedAt: Date.now() + 24 * HOUR_MS });
  await database.ref(`Wages/${pin}/${ann.uid}`).set('30');
  await vi.waitFor(async () => expect(await stored()).toMatchObject({ cost: 1240 }), 4_000);
  // Work before the range can make its hours overtime.
  await database.ref().update(workDay(pin, 'feb', pin, '2024-02-29', 0));
  await vi.waitFor(async () => expect(await stored()).toMatchObject({ cost: 8 * 50 + 2 * 100 + 240 }), 4_000);
  await Promise.all([owner.close(), ann.close()]);
});

test('one job, one person and one role have totals of their own', async () => {
  const { owner, ann, ask, stored } = await prepare();
  const scopes: [scope: object, hours: number][] = [
    [{ job: 'roof' }, 10],
    [{ employee: ann.uid }, 10],
    [{ role: 'nobody' }, 0],
    [{ role: '' }, 20],
  ];
  for (const [scope, hours] of scopes) {
    await ask(owner, scope);
    expect((await stored('WorkDayTotals', scope))?.duration ?? 0).toBe(hours * HOUR_MS);
  }
  await Promise.all([owner.close(), ann.close()]);
});

test('totals leave out what they cannot read, and name it', async () => {
  const { owner, ann, pin, ask, stored } = await prepare();
  const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
  await database.ref().update(workDay(pin, 'tasks', ann.uid, '2024-03-06', 1));
  await database.ref(`WorkDaysMaster/${pin}/tasks/tasks`).set('x');
  await firestore.doc(`CompanyHolidays/${pin}/Holidays/2024-03-08`).set({ date: '2024-03-08', statPay: 5 });
  expect(await ask()).toBeNull();
  const expected = { duration: 20 * HOUR_MS, unreadable: ['tasks', '2024-03-08'] };
  expect([await stored(), await stored('WorkDayHours')]).toMatchObject([expected, expected]);
  log.mockRestore();
  await Promise.all([owner.close(), ann.close()]);
});

test('others have their turn after each work day, and whoever ends the count there makes none of them unreadable', async () => {
  const data = Array.from({ length: 50 }, (_, i) => ({
    id: `${i}`,
    employeeID: 'boss',
    date: march.start,
    queryDate: march.start,
    duration: HOUR_MS,
  }));
  const company = { pin: 'boss', owner: 'boss', name: 'Acme' };
  const input = { data, startOfWeekData: [], company, employees: {}, holidayCache: {}, timeOffCache: {} };
  const pause = vi.fn(async () => {});
  expect(await calculateReadable(input, pause)).toMatchObject({ duration: 50 * HOUR_MS });
  expect(pause).toHaveBeenCalledTimes(50);
  pause.mockRejectedValueOnce(new Error('cancelled'));
  await expect(calculateReadable(input, pause)).rejects.toThrow('cancelled');
});

test('only admins may ask, for real ranges', async () => {
  const { owner, ann, ask } = await prepare();
  expect(await ask(ann)).toBe('permission-denied');
  for (const wrong of [
    { start: '2024-04-01' },
    { start: '2022-01-01' },
    { end: '2024-02-31' },
    { job: 'a/b' },
    { companyPin: '' },
  ]) {
    expect(await ask(owner, wrong)).toBe('invalid-request');
  }
  await Promise.all([owner.close(), ann.close()]);
});

test('totals at which nobody looks any more go, and those of a closed company do not come back', async () => {
  const { owner, ann, pin, ask, stored, documentOf } = await prepare();
  const asked = documentOf('WorkDayTotalsAsked');
  await ask();
  await asked.update({ askedAt: Date.now() - 31 * 60_000 });
  await database.ref(`WorkDaysMaster/${pin}/ann/duration`).set(HOUR_MS);
  await server.idle();
  expect([await stored(), await stored('WorkDayHours'), (await asked.get()).exists]).toEqual([
    undefined,
    undefined,
    false,
  ]);

  await ask();
  await deleteOldTotals();
  expect(await stored()).toBeDefined();
  await asked.update({ askedAt: 0 });
  await deleteOldTotals();
  expect(await stored()).toBeUndefined();

  await database.ref(`Companies/${pin}`).remove();
  await database.ref(`WorkDaysMaster/${pin}/ann/duration`).set(2 * HOUR_MS);
  await server.idle();
  expect(await stored()).toBeUndefined();
  await Promise.all([owner.close(), ann.close()]);
});

test('an update that changes a rule of pay changes the totals that are stored, whatever comes next', async () => {
  const { owner, ann, pin, ask, stored, documentOf } = await prepare();
  await ask();
  const { cost } = (await stored())!;
  const update = async () => {
    await documentOf('WorkDayTotalsAsked').update({ version: 'older' });
    await documentOf('WorkDayTotals').update({ cost: 1 });
  };
  await update();
  await ask();
  expect(await stored()).toMatchObject({ cost });
  await update();
  await database.ref().update(workDay(pin, 'later', ann.uid, '2024-05-02', 8));
  await server.idle();
  expect(await stored()).toMatchObject({ cost });
  await update();
  await deleteOldTotals();
  expect(await stored()).toBeUndefined();
  await Promise.all([owner.close(), ann.close()]);
});

test('admins who must not see wages get hours without any trace of them', async () => {
  const { owner, ann, pin, ask, stored } = await prepare();
  await ask();
  const hours = await stored('WorkDayHours');
  expect(hours).toMatchObject({ duration: 20 * HOUR_MS, overtimeDuration: 12 * HOUR_MS });
  expect(hours?.breakdowns?.overtime).toEqual({
    '0': expect.objectContaining({
      duration: 12 * HOUR_MS,
      cost: 0,
      laborRate: expect.objectContaining({ baseRate: '0' }),
    }),
  });
  expect(JSON.stringify(hours)).not.toMatch(/Cost|"(20|50|40|100)"|wageNotSet/);
  // An amount without end, and another order of the rates.
  await database.ref(`Wages/${pin}`).update({ [ann.uid]: '9e999', [pin]: '10' });
  await vi.waitFor(async () => expect((await stored())?.unreadable).toEqual(['ann']), 4_000);
  expect(await stored('WorkDayHours')).toEqual(hours);
  await Promise.all([owner.close(), ann.close()]);
});

test('totals that are too large for a document lose the rates of people first, then those of tasks', () => {
  const laborRate = { baseRate: '20', modifications: [], modifiedRate: '20' };
  const entry = { duration: 1, cost: 1, taskId: null, laborRate, employees: ['ann'] };
  const part: TotalsData = { duration: 1, cost: 0, breakdowns: { regular: { '20': entry } } };
  const totals = { ...part, employeeTotals: { ann: part, ben: part }, taskTotals: { paint: part } };
  const whole = compactTotals(totals);
  expect(whole.employeeTotals?.ann).toEqual({
    duration: 1,
    breakdowns: { regular: { '20': { ...entry, employees: [] } } },
  });
  const size = JSON.stringify(whole).length;
  const smaller = compactTotals(totals, size - 1);
  expect([smaller.employeeTotals?.ann, smaller.taskTotals?.paint?.breakdowns]).toEqual([
    { duration: 1 },
    expect.anything(),
  ]);
  expect(compactTotals(totals, 10).taskTotals).toEqual({ paint: { duration: 1 } });
  expect(compactTotals(totals, 10).breakdowns).toBe(totals.breakdowns);
  expect(withoutCosts({})).toEqual({});
});
