/*
 * Runs the task, task group and work day timer actions against a test server, and checks both what
 * is stored and what the listeners bring into the store. The first four tests share one store. The
 * first of them enters a company and starts the two listeners, and the next three take the pin
 * from the state, so the order of the tests matters. The last test builds a second store with
 * records already in it and cuts Firestore's network to see that they stay.
 */
import { get, ref } from 'firebase/database';
import { disableNetwork, doc, enableNetwork, getDoc } from 'firebase/firestore';
import { onTestFinished, vi } from 'vitest';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import { instantOf, MINUTE_MS, toTimeText } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { enterOwnCompany, soon } from '@/features/testCompany';
import { changeWorkDayTask, endWorkDayTask, submitWorkDayTimer } from '@/features/workdays';
import { database } from '@/services/firebase/database';
import { firestore } from '@/services/firebase/firestore';
import { setServer } from '@/services/server/serverUrl';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import {
  addTaskGroup,
  addWorkDayTask,
  deleteTaskGroup,
  deleteWorkDayTask,
  listenToTaskGroups,
  listenToWorkDayTasks,
} from '.';
import { tasksOf } from './references';

const server = await startTestServer();
afterAll(server.stop);
setServer(server);

const store = createStore();
const { dispatch, getState } = store;

const paint: WorkDayTask = {
  id: 'paint',
  title: 'Paint',
  description: '',
  color: 'red',
  billable: false,
  billableRate: '',
  billableRateModifierType: 'fixed',
  modifiesBaseWage: false,
  baseWageModifierValue: '',
  baseWageModifierType: 'percent',
};
const roof: TaskGroup = {
  id: 'roof',
  title: 'Roof',
  tasks: ['paint'],
  instructions: [{ id: 'a', text: 'Sweep', media: undefined }],
};

test('tasks and groups reach the store; a deleted task keeps its name', async () => {
  // This has to run before a company is entered: without a pin in the state the action rejects.
  await expect(dispatch(deleteWorkDayTask('paint'))).rejects.toThrow('missing-company-pin');
  const { pin } = await enterOwnCompany(store);
  dispatch(listenToWorkDayTasks());
  dispatch(listenToTaskGroups());
  // Both listeners must have answered once, so that the changes below reach the store through
  // them.
  await soon(() => expect([getState().workDayTasks.loaded, getState().taskGroups.loaded]).toEqual([true, true]));

  // The last argument is the record as the form had opened it; null stands for a new one.
  await addWorkDayTask(pin, paint, null);
  await addTaskGroup(pin, roof, null);
  await dispatch(deleteWorkDayTask('paint'));
  // Forms that were open meanwhile bring back neither a task nor a group, and say that they saved nothing.
  await expect(addWorkDayTask(pin, { ...paint, title: 'Paint walls' }, paint)).rejects.toThrow('record-deleted');
  // The group still lists 'paint', which is why the task stays in the cache with `deleted: true`
  // instead of vanishing. The rejected title 'Paint walls' must not show up either.
  await soon(() => {
    expect(getState().workDayTasks.cache.toJS()).toEqual({ paint: { ...paint, deleted: true } });
    expect(getState().taskGroups.cache.toJS()).toEqual({ roof });
  });
  // A group leaves nothing behind, unlike a task: its entry goes from the cache altogether.
  await dispatch(deleteTaskGroup('roof'));
  await soon(() => expect(getState().taskGroups.cache.size).toBe(0));
  await expect(addTaskGroup(pin, { ...roof, title: 'Roofs' }, roof)).rejects.toThrow();
  await expect(dispatch(deleteWorkDayTask('gone'))).rejects.toThrow();
});

test('an amount keeps its kind when two people change the rate of a task at once', async () => {
  const { pin } = getState().company.data;
  const opened: WorkDayTask = { ...paint, id: 'rate', modifiesBaseWage: true, baseWageModifierValue: '1.5' };
  await addWorkDayTask(pin, opened, null);
  // The first person turns the wage change off and makes it a fixed 30. The second started from
  // the same `opened` and only changes 1.5 to 1.2.
  const off = { modifiesBaseWage: false, baseWageModifierValue: '30', baseWageModifierType: 'fixed' } as const;
  await addWorkDayTask(pin, { ...opened, ...off }, opened);
  await addWorkDayTask(pin, { ...opened, baseWageModifierValue: '1.2' }, { ...opened });
  // The three wage fields are saved as one unit. Merged field by field, the second save would
  // leave 'fixed' beside its 1.2, and a factor would turn into an amount of money.
  const stored = await getDoc(doc(tasksOf(pin), 'rate'));
  expect(stored.data()).toMatchObject({
    modifiesBaseWage: true,
    baseWageModifierValue: '1.2',
    baseWageModifierType: 'percent',
  });
});

test('a group that two people edit keeps the work of both', async () => {
  const { pin } = getState().company.data;
  // Each editor appends one task and one instruction to the same opened group.
  const adding = (id: string) => ({
    ...roof,
    tasks: [...roof.tasks, id],
    instructions: [...roof.instructions, { id, text: id }],
  });
  // The first test deleted this group, so it is created anew here.
  await addTaskGroup(pin, roof, null);
  await addTaskGroup(pin, { ...adding('first'), title: 'Roofs' }, roof);
  await addTaskGroup(pin, adding('second'), roof);
  // The second save still holds the old title, but did not change it, so 'Roofs' survives. Its own
  // addition lands right after the entries it started from, which puts 'second' before 'first'.
  await soon(() =>
    expect(getState().taskGroups.cache.get('roof')).toMatchObject({
      title: 'Roofs',
      tasks: ['paint', 'second', 'first'],
      instructions: [{ id: 'a' }, { id: 'second' }, { id: 'first' }],
    }),
  );
});

test('switching a task saves the task alone, and its time once', async () => {
  // No minute ends meanwhile.
  vi.useFakeTimers({ now: Math.floor(Date.now() / MINUTE_MS) * MINUTE_MS, toFake: ['Date'] });
  // Only `Date` is faked, so the polling in `soon` and the connections keep their real timers. The
  // hook restores the clock even when an expectation fails.
  onTestFinished(() => void vi.useRealTimers());
  const { pin } = getState().company.data;
  // The shift and its first task began ten minutes ago, long enough for the task to count as time
  // worked.
  const startDate = new Date(Date.now() - 600_000).toISOString();
  const running: WorkDay = {
    id: 'w',
    employeeID: pin,
    date: startDate.slice(0, 10),
    queryDate: startDate.slice(0, 10),
    duration: 0,
    startDate,
    jobId: 'roof',
    activeTask: { id: 'paint', duration: 0, timerStart: startDate, startTime: startDate },
  };
  // Without a running task there is nothing to end, and the action rejects.
  await expect(dispatch(endWorkDayTask({ ...running, activeTask: null }))).rejects.toThrow('missing-active-task');
  await dispatch(submitWorkDayTimer(running));
  // Reads the database itself, so the checks do not depend on what the store believes.
  const stored = async (): Promise<WorkDay> => (await get(ref(database(), `WorkDaysMaster/${pin}/w`))).val();
  await soon(async () => expect(await stored()).toMatchObject(running));

  // The editor holds another job that is not saved yet. The second press follows an answer that never came.
  const edited = { ...running, jobId: 'wall' };
  // The returned change holds the new running task and one finished entry, for the ten minutes of
  // 'paint'.
  const change = await dispatch(changeWorkDayTask(edited, 'sweep'));
  expect(change).toMatchObject({ activeTask: { id: 'sweep', timerStart: expect.any(String) }, tasks: [{}] });
  // `edited` still names 'paint' as running, although the database already has 'sweep'. Trusting
  // it would add the ten minutes of 'paint' a second time.
  await dispatch(changeWorkDayTask(edited, 'sweep'));
  // One entry after two presses, and the job is still 'roof': the unsaved 'wall' is not written
  // along with the task.
  expect(await stored()).toMatchObject({ jobId: 'roof', activeTask: { id: 'sweep' }, tasks: [{ taskId: 'paint' }] });

  // Less than a minute leaves no trace.
  await dispatch(endWorkDayTask({ ...edited, ...change }));
  // The clock stands still, so 'sweep' lasted zero minutes and 'paint' remains the single entry.
  const ended = await stored();
  expect(ended).toMatchObject({ jobId: 'roof', tasks: [{ taskId: 'paint' }] });
  // The Realtime Database keeps no null values, so a task that has ended is absent when read back.
  expect(ended.activeTask).toBeUndefined();

  // The company's earliest start is still to come: the shift, and its tasks, count from then on.
  const startsLater = { ...edited, startDate: new Date(Date.now() + 600_000).toISOString() };
  // The shift starts ten minutes from now. A task begun at the press would start before its own
  // shift.
  const early = await dispatch(changeWorkDayTask({ ...startsLater, activeTask: null }, 'sweep'));
  // The timer starts at the shift's start, cut down to the whole minute.
  expect(instantOf(early.activeTask?.timerStart)).toBe(Math.floor(instantOf(startsLater.startDate) / 60_000) * 60_000);

  // The office may lie in another zone than the work.
  const elsewhere = toTimeText({ ms: instantOf(startDate), offset: -300 });
  const hers = { ...edited, employeeID: 'eve', startDate: elsewhere, activeTask: null };
  expect((await dispatch(changeWorkDayTask(hers, 'sweep'))).activeTask?.startTime).toMatch(/-05:00$/);
});

test('a start without a connection leaves the tasks and groups that the device has kept', async () => {
  const phone = createStore();
  // Pairs of key and record, loaded into the cache as if an earlier session had left them there.
  const [workDayTasks, taskGroups]: [[string, WorkDayTask][], [string, TaskGroup][]] = [[['a', paint]], [['b', roof]]];
  phone.dispatch({ type: ActionTypes.CHANGE_COMPANY, company: { pin: 'unread', owner: 'bob', name: 'Bob & Co' } });
  phone.dispatch({ type: ActionTypes.WORK_DAY_TASKS_LOADING_SUCCESS, workDayTasks });
  phone.dispatch({ type: ActionTypes.TASK_LISTS_LOADING_SUCCESS, taskGroups });
  await disableNetwork(firestore());
  const stops = [phone.dispatch(listenToWorkDayTasks()), phone.dispatch(listenToTaskGroups())];
  // Offline, Firestore can answer a listener with an empty result from its own cache. The wait
  // gives such an answer time to arrive, so that the sizes below would show it if it emptied the
  // store.
  await new Promise((resolve) => setTimeout(resolve, 300));
  // The listeners stop before the network returns, so no later answer from the server can affect
  // the result.
  for (const stop of stops) stop();
  await enableNetwork(firestore());
  expect([phone.getState().workDayTasks.cache.size, phone.getState().taskGroups.cache.size]).toEqual([1, 1]);
});
