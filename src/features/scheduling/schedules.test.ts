import { ref, update } from 'firebase/database';
import { vi } from 'vitest';
import type { Company } from '@/domain/records/company';
import type { Schedule } from '@/domain/records/schedule';
import { enterOwnCompany, joinCompanyOf, soon } from '@/features/testCompany';
import { database } from '@/services/firebase/database';
import { setServer } from '@/services/server/serverUrl';
import { noteArrival } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import {
  addSchedule,
  deleteMasterScheduleSingleDate,
  deleteSchedule,
  editMasterSchedule,
  editMasterScheduleSingleDate,
  editScheduleInstruction,
  loadSchedules,
} from '.';
import { getSchedule } from './operations/getSchedule';

/** Between the look of a save at what is stored and its write. */
const meanwhile = vi.hoisted(() => ({
  others: async (): Promise<unknown> => undefined,
  beforeMark: async (): Promise<unknown> => undefined,
}));
vi.mock('./operations/getSchedule', async (load) => {
  const original = await load<typeof import('./operations/getSchedule')>();
  const read: typeof getSchedule = async (pin, id) => {
    const schedule = await original.getSchedule(pin, id);
    const { others } = meanwhile;
    meanwhile.others = async () => undefined;
    await others();
    return schedule;
  };
  return { getSchedule: read };
});

vi.mock('@/services/server/savePlaces', async (load) => {
  const original = await load<typeof import('@/services/server/savePlaces')>();
  const save: typeof original.savePlaces = async (places) => {
    const { beforeMark } = meanwhile;
    meanwhile.beforeMark = async () => undefined;
    await beforeMark();
    return original.savePlaces(places);
  };
  return { savePlaces: save };
});

const line = vi.hoisted(() => ({ losesAnswers: false }));
vi.mock('@/services/server/inTurn', async (load) => {
  const original = await load<typeof import('@/services/server/inTurn')>();
  const write: typeof original.inTurn = async (...turn) => {
    const result = await original.inTurn(...turn);
    if (line.losesAnswers) throw new Error('timeout');
    return result;
  };
  return { inTurn: write };
});

// Ann plans on the web and looks at her phone. She is also an employee of Bob's.
const server = await startTestServer();
afterAll(server.stop);
setServer(server);

const web = createStore();
const phone = createStore();
const march = (day: number) => `2024-03-${String(day).padStart(2, '0')}`;

function enter(company: Company) {
  for (const { dispatch } of [web, phone]) dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
}

/** What the phone shows on a day. */
const onPhone = (day: number) => {
  const { ids, cache } = phone.getState().scheduling;
  return ids.get(march(day))?.map((id) => cache.get(id));
};

/** Mondays from the 4th to the 25th. */
const series: Schedule = {
  id: 'series',
  startDate: march(4),
  endDate: march(25),
  weekDays: [1],
  repeating: true,
  startTime: 'Mon Mar 04 2024 08:00:00 GMT-0500',
  startHourMin: 8,
  jobId: '',
  address: '',
  employeeIds: ['eve'],
  instructions: [
    { id: 'a', text: 'Sweep' },
    { id: 'b', text: 'Lock' },
  ],
};

let ann: string;

beforeAll(async () => {
  const company = await enterOwnCompany(web);
  ann = company.owner;
  enter(company);
});

test('other devices follow every edit of a series', async () => {
  const { dispatch, getState } = web;
  const look = (day: number) => phone.dispatch(loadSchedules(march(day), false, true));
  look(18);
  await soon(() => expect(onPhone(18)).toEqual([]));

  await dispatch(addSchedule(series));
  await soon(() => expect(onPhone(18)).toMatchObject([{ id: 'series', startHourMin: 8 }]));

  const later = { ...series, startHourMin: 9, instructions: null };
  // The second time stands for a press after an answer that never came.
  for (const _ of [1, 2]) await dispatch(editMasterSchedule(series, later, march(18), 'next'));
  expect(getState().scheduling).toMatchObject({ addLoading: false, addSuccess: true, addError: null });
  await soon(() => expect(onPhone(18)).toMatchObject([{ id: 'next', startHourMin: 9, splitFrom: 'series' }]));

  const next = getState().scheduling.cache.get('next') ?? series;
  const moved = { ...next, id: 'moved', startDate: march(19), endDate: march(19), weekDays: [2] };
  await dispatch(editMasterScheduleSingleDate(moved, next, march(18)));
  await soon(() => expect(onPhone(18)).toEqual([]));
  look(19);
  await soon(() => expect(onPhone(19)).toMatchObject([{ id: 'moved', startHourMin: 9 }]));
  const held = getState().scheduling.cache.get('moved') ?? moved;
  await dispatch(addSchedule({ ...held, startHourMin: 10 }, held));
  await soon(() => expect(onPhone(19)).toMatchObject([{ startHourMin: 10 }]));

  await dispatch(deleteSchedule(getState().scheduling.cache.get('moved') ?? held));
  await soon(() => expect(onPhone(19)).toEqual([]));
  await dispatch(deleteMasterScheduleSingleDate(next, march(25)));
  expect(getState().scheduling.deleteSuccess).toBe(true);
  expect([...getState().scheduling.cache.keys()]).toEqual(['series']);
  expect(
    getState()
      .scheduling.ids.filter((ids) => ids.length > 0)
      .toJS(),
  ).toEqual({
    [march(4)]: ['series'],
    [march(11)]: ['series'],
  });

  await expect(dispatch(addSchedule({ ...held, address: 'Main St' }, held))).rejects.toThrow('schedule-not-found');
  expect(getState().scheduling).toMatchObject({ addLoading: false, addError: 'schedule-not-found' });
});

test('a shift whose read a silent line has broken off shows once the line is back', async () => {
  phone.dispatch(loadSchedules(march(29), false, true));
  await soon(() => expect(onPhone(29)).toEqual([]));
  meanwhile.others = () => Promise.reject(new Error('timeout'));
  await web.dispatch(
    addSchedule({ ...series, id: 'kept back', startDate: march(29), endDate: march(29), weekDays: [5] }),
  );
  const error = () => phone.getState().scheduling.listState.get(march(29))?.error;
  await soon(() => expect(error()).toBe('timeout'));
  noteArrival();
  await soon(() => expect(onPhone(29)).toMatchObject([{ id: 'kept back' }]));
  expect(error()).toBeNull();
});

test('a form that was opened before a series was split changes and doubles nothing', async () => {
  const { dispatch, getState } = web;
  const opened = { ...series, id: 'both', weekDays: [1, 3], endDate: march(27) };
  const edited = { ...opened, startHourMin: 9 };
  await dispatch(addSchedule(opened));
  await dispatch(editMasterSchedule(opened, edited, march(13), 'tail'));

  for (const stale of [
    editMasterSchedule(opened, edited, march(18), 'twice'),
    editMasterSchedule(opened, edited, march(11), 'twice'),
    editMasterSchedule(opened, { ...edited, weekDays: [1, 2] }, march(4), 'twice'),
    editMasterScheduleSingleDate({ ...edited, id: 'twice' }, opened, march(18)),
    deleteMasterScheduleSingleDate(opened, march(18)),
    deleteSchedule(opened),
  ]) {
    await expect(dispatch(stale)).rejects.toThrow('schedule-changed');
  }
  expect(await getSchedule(ann, 'twice')).toBeNull();

  const tail = (await getSchedule(ann, 'tail')) ?? edited;
  await dispatch(addSchedule({ ...tail, weekDays: [1, 3, 5] }, tail));
  await expect(dispatch(deleteSchedule(tail))).rejects.toThrow('schedule-changed');

  // One's own second try is no stale form.
  for (const _ of [1, 2]) await dispatch(deleteMasterScheduleSingleDate(opened, march(6)));
  expect(getState().scheduling).toMatchObject({ deleteSuccess: true, deleteError: null });
  expect(await getSchedule(ann, 'both')).toMatchObject({ endDate: march(11), deletedDates: [march(6)] });
});

test('days that somebody else has given a series are not taken back by a form from before', async () => {
  const { dispatch } = web;
  const opened = { ...series, id: 'days', weekDays: [1, 3], endDate: march(27) };
  const extended = { ...opened, endDate: '2024-04-24' };
  await dispatch(addSchedule(opened));
  await dispatch(editMasterSchedule({ ...opened }, extended, march(4), 'next'));

  const withFridays = { ...opened, weekDays: [1, 3, 5] };
  for (const day of [4, 13]) {
    const edit = dispatch(editMasterSchedule(opened, withFridays, march(day), 'next'));
    await expect(edit).rejects.toThrow('schedule-changed');
  }
  // Both want the same end.
  await dispatch(editMasterSchedule(opened, { ...extended, startHourMin: 9 }, march(4), 'next'));
  expect(await getSchedule(ann, 'days')).toMatchObject({ endDate: '2024-04-24', startHourMin: 9 });
});

test('whoever changes the time of a shift that somebody has moved to another day meanwhile has to look again', async () => {
  const { dispatch } = web;
  const on = (date: number) => ({
    startDate: march(date),
    endDate: march(date),
    weekDays: [new Date(2024, 2, date).getDay()],
  });
  const opened = { ...series, ...on(9), id: 'moved', repeating: false };
  await dispatch(addSchedule(opened));
  await dispatch(addSchedule({ ...opened, ...on(7) }, opened));
  await expect(dispatch(addSchedule({ ...opened, startHourMin: 12 }, opened))).rejects.toThrow('schedule-changed');
  await dispatch(addSchedule({ ...opened, address: 'Main St' }, { ...opened }));
  expect(await getSchedule(ann, 'moved')).toMatchObject({ startDate: march(7), address: 'Main St' });
  const early = (await getSchedule(ann, 'moved')) ?? opened;
  await dispatch(addSchedule({ ...early, startHourMin: 6 }, early));
  await expect(dispatch(addSchedule({ ...early, ...on(8) }, { ...early }))).rejects.toThrow('schedule-changed');
});

test.each<[string, Partial<Schedule>]>([
  ['given to somebody else', { employeeIds: ['bob'] }],
  ['moved to another time', { startHourMin: 12 }],
])('a shift that was %s meanwhile is not deleted by a form from before', async (what, others) => {
  const { dispatch } = web;
  const opened = { ...series, id: what };
  await dispatch(addSchedule(opened));
  await dispatch(addSchedule({ ...opened, ...others }, opened));
  for (const stale of [deleteSchedule(opened), deleteMasterScheduleSingleDate(opened, march(11))]) {
    await expect(dispatch(stale)).rejects.toThrow('schedule-changed');
  }
  expect(await getSchedule(ann, what)).toMatchObject(others);
});

test('what others do to a schedule stands, also between the look and the write of a save', async () => {
  const { dispatch } = web;
  const crew = { ...series, id: 'crew' };
  await dispatch(addSchedule(crew));
  const opened = (await getSchedule(ann, 'crew')) ?? crew;
  const edited = { ...opened, employeeIds: ['eve', 'cy'], instructions: [{ id: 'a', text: 'Sweep twice' }] };
  await dispatch(addSchedule({ ...opened, employeeIds: ['eve', 'bob'] }, opened));
  meanwhile.others = () => dispatch(editScheduleInstruction(march(4), opened, { id: 'a', text: 'Sweep' }));
  await dispatch(addSchedule(edited, opened));
  expect(await getSchedule(ann, 'crew')).toMatchObject({
    employeeIds: ['eve', 'cy', 'bob'],
    instructions: [{ id: 'a', text: 'Sweep twice', isMarked: true, completedBy: ann }],
  });
});

test.each([
  [
    'this day alone',
    (edited: Schedule, opened: Schedule) => editMasterScheduleSingleDate({ ...edited, id: 'own' }, opened, march(11)),
  ],
  [
    'all from this day on',
    (edited: Schedule, opened: Schedule) => editMasterSchedule(opened, edited, march(11), 'later'),
  ],
])('an instruction of a day is not marked on the others when the office edits %s meanwhile', async (what, edit) => {
  const { dispatch } = web;
  await dispatch(addSchedule({ ...series, id: what }));
  const opened = (await getSchedule(ann, what)) ?? series;
  meanwhile.beforeMark = () => dispatch(edit({ ...opened, address: 'Main St' }, opened));
  const marked = dispatch(editScheduleInstruction(march(11), opened, { id: 'a', text: 'Sweep' }));
  await expect(marked).rejects.toThrow('schedule-changed');
  expect((await getSchedule(ann, what))?.instructions?.[0]).not.toHaveProperty('isMarked');
});

test('a second press after a lost answer leaves alone what others did since', async () => {
  const { dispatch } = web;
  const others = { startHourMin: 7, address: 'Main St' };
  const press = async (edited: Schedule, opened?: Schedule) => {
    line.losesAnswers = true;
    await expect(dispatch(addSchedule(edited, opened))).rejects.toThrow('timeout');
    line.losesAnswers = false;
    await update(ref(database(), `Schedules/${ann}/pressed`), others);
  };
  const stored = () => getSchedule(ann, 'pressed');
  const first = { ...series, id: 'pressed' };
  await press(first);
  await dispatch(addSchedule(first));
  expect(await stored()).toMatchObject(others);
  await press(first);
  await dispatch(addSchedule({ ...first, showJobNotes: true }));
  expect(await stored()).toMatchObject({ ...others, showJobNotes: true });

  const later = { ...first, instructions: [{ id: 'a', text: 'Sweep' }] };
  await press(later, first);
  await dispatch(addSchedule(later, first));
  expect(await stored()).toMatchObject(others);

  await dispatch(deleteSchedule((await stored()) ?? first));
  await expect(dispatch(addSchedule(later, first))).rejects.toThrow('schedule-not-found');
  expect(await stored()).toBeNull();
});

test('a second press from another day, after a lost answer, loses no days', async () => {
  const { dispatch } = web;
  await dispatch(addSchedule({ ...series, id: 'again' }));
  const opened = (await getSchedule(ann, 'again')) ?? series;
  const press = (day: number) => {
    const edited = { ...opened, startHourMin: 9, lastEditedDate: march(day) };
    return dispatch(editMasterSchedule(opened, edited, march(day), 'rest'));
  };
  line.losesAnswers = true;
  await expect(press(11)).rejects.toThrow('timeout');
  line.losesAnswers = false;
  await expect(press(25)).rejects.toThrow('schedule-changed');
  expect(await getSchedule(ann, 'rest')).toMatchObject({ startDate: march(11), endDate: march(25) });
});

test('employees mark instructions, unless somebody else was faster', async () => {
  const bob = await server.connect();
  enter(await joinCompanyOf(bob));
  const ownList = { [march(11)]: { instructions: [{ id: 'a', text: 'Sweep twice' }] } };
  const stored = { ...series, updatedAt: 1, changes: ownList };
  await update(ref(bob.database, `Schedules/${bob.uid}`), { series: stored });
  phone.dispatch(loadSchedules(march(11), false, true));
  await soon(() => expect(onPhone(11)).toEqual([stored]));

  const mark = (id: string, isMarked: boolean) =>
    web.dispatch(editScheduleInstruction(march(11), stored, { id, text: '', isMarked }));
  const done = { isMarked: true, completedBy: ann };
  // This day has a schedule of its own by now.
  const elsewhere = web.dispatch(editScheduleInstruction(march(12), stored, { id: 'b', text: '' }));
  await expect(elsewhere).rejects.toThrow('schedule-changed');
  await mark('a', false);
  const saved = {
    submittedBy: ann,
    lastEditedDate: march(11),
    lastCompletedInstruction: 'a',
    instructions: [{ id: 'a', ...done }, { id: 'b' }],
    changes: { [march(11)]: { instructions: [{ id: 'a', ...done }] } },
  };
  expect(web.getState().scheduling.cache.get('series')).toMatchObject(saved);
  await soon(() => expect(onPhone(11)).toMatchObject([saved]));

  await update(ref(bob.database, `Schedules/${bob.uid}/series/instructions/1`), { isMarked: true, completedBy: 'bob' });
  await mark('b', false);
  expect(web.getState().scheduling.cache.get('series')).toMatchObject({
    lastCompletedInstruction: 'a',
    instructions: [
      { id: 'a', ...done },
      { id: 'b', isMarked: true, completedBy: 'bob' },
    ],
  });
  // As a restored backup has it.
  await update(ref(bob.database, `Schedules/${bob.uid}`), { series: stored });
  await soon(() => expect(onPhone(11)).toEqual([stored]));

  await expect(web.dispatch(addSchedule({ ...stored, address: 'Main St' }, stored))).rejects.toThrow(/permission/i);
  await update(ref(bob.database, `Schedules/${bob.uid}`), { series: null });
  await expect(mark('a', true)).rejects.toThrow('schedule-not-found');
  expect(web.getState().scheduling.editInstructionError).toBe('schedule-not-found');
});
