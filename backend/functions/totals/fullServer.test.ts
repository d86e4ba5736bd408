/*
 * One work day is asked about in forty ranges, one after another, until the answers turn from null
 * into a refusal. Then the same work day is written anew, and the totals still stored must follow
 * it.
 */
import { vi } from 'vitest';
import { addDays } from '@/domain/dates/dates';
import { times } from '../../embeddedFirebase/testing/wire';
import { call, found } from '../companies/testCompany';
import { startTestServer } from '../shared/testServer';

const server = await startTestServer(undefined, undefined, 6_000_000);
afterAll(server.stop);
const { database, firestore } = await import('../shared/firebase');

test('totals that somebody asks for without end take no room from records', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const { owner, pin } = await found(server.connect);
  const tasks = times(20, (i) => `task${i}`);
  await Promise.all(tasks.map((id) => firestore.doc(`CompanyWorkDayTasks/${pin}/WorkDayTasks/${id}`).set({ id })));
  const write = (hours: number) =>
    database.ref(`WorkDaysMaster/${pin}/w`).set({
      id: 'w',
      employeeID: pin,
      queryDate: '2024-03-05',
      duration: hours * 3_600_000,
      tasks: tasks.map((taskId) => ({ taskId, duration: 60_000 })),
    });
  await write(8);
  // Each call moves the end, so each asks for other totals: from 10 days at 0 to 49 days at 39,
  // all with the work day in them.
  const ask = (more: number) =>
    call(owner, 'getWorkDayTotals', { companyPin: pin, start: '2024-03-01', end: addDays('2024-03-10', more) });
  const answers: unknown[] = [];
  // A refusal becomes its message, so the loop goes on.
  for (let i = 0; i < 40; i++) answers.push(await ask(i).catch((error: Error) => error.message));
  expect([answers[0], answers.at(-1)]).toEqual([null, 'server-full']);

  // What is there already goes on to follow its records.
  await write(9);
  await server.idle();
  const { docs } = await firestore.collection(`CacheData/${pin}/WorkDayTotals`).get();
  // A renewal that finds no room deletes its totals, so only a lower bound is sure.
  expect(docs.length).toBeGreaterThan(3);
  expect(new Set(docs.map((totals) => totals.get('duration')))).toEqual(new Set([9 * 3_600_000]));
  warn.mockRestore();
});
