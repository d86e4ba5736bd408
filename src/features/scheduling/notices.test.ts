import { addDays, dayjs, toDay, weekdayOf } from '@/domain/dates/dates';
import type { Schedule } from '@/domain/records/schedule';
import { enterOwnCompany } from '@/features/testCompany';
import { setServer } from '@/services/server/serverUrl';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import {
  addSchedule,
  deleteMasterScheduleSingleDate,
  deleteSchedule,
  editMasterSchedule,
  editMasterScheduleSingleDate,
} from '.';
import { getSchedule } from './operations/getSchedule';

// Ann plans for Eve and Ben.
const server = await startTestServer();
afterAll(server.stop);
setServer(server);
const { database, firestore } = await import('../../../backend/functions/shared/firebase');

const { dispatch, getState } = createStore();
const { pin } = await enterOwnCompany({ dispatch, getState });
await database
  .ref(`CompaniesUsers/${pin}`)
  .update({ eve: { id: 'eve', name: 'Eve' }, ben: { id: 'ben', name: 'Ben' } });

/** The days of four weeks that are still to come, from their first Monday on. */
const monday = addDays(toDay(), 8 - weekdayOf(toDay()));
const day = (week: number, weekDay: number) => addDays(monday, 7 * (week - 1) + weekDay - 1);
const [MON, TUE, WED, THU, FRI] = [1, 2, 3, 4, 5] as const;
const series: Schedule = {
  id: '',
  startDate: day(1, MON),
  endDate: day(4, FRI),
  weekDays: [MON, TUE, WED, THU, FRI],
  repeating: true,
  startTime: 'Mon Mar 04 2024 08:00:00 GMT-0500',
  startHourMin: 8,
  jobId: '',
  address: '',
  employeeIds: ['eve'],
};

const seen = new Set<string>();
/** What each person has been told since the last time. */
async function news(): Promise<string[]> {
  await server.idle();
  const { docs } = await firestore.collection('Notifications').where('company', '==', pin).get();
  const fresh = docs.filter(({ id }) => !seen.has(id));
  for (const { id } of fresh) seen.add(id);
  return fresh.map((notice) => `${notice.get('userIds').toSorted().join(', ')}: ${notice.get('body')}`).toSorted();
}
const at8 = (...days: string[]) => `${days.map((date) => dayjs(date).format('ll')).join(' to ')} at 8:00 AM`;

const from = (start: string, opened: Schedule, changes: Partial<Schedule>, newId: string = crypto.randomUUID()) =>
  dispatch(editMasterSchedule(opened, { ...opened, ...changes }, start, newId));
const alone = (date: string, opened: Schedule, changes: Partial<Schedule>, target = date) => {
  const days = { startDate: target, endDate: target, weekDays: [weekdayOf(target)], repeating: false };
  const own = { ...opened, ...days, deletedDates: null, changes: null, ...changes, id: crypto.randomUUID() };
  return dispatch(editMasterScheduleSingleDate(own, opened, date));
};
const weekOf = (week: number) => ({ startDate: day(week, MON), endDate: day(week, FRI), repeating: false });

test.each<[string, (opened: Schedule) => Promise<unknown>, told: string[]]>([
  [
    'it ends earlier',
    (opened) => from(day(1, MON), opened, { endDate: day(2, FRI) }),
    [`eve: ${at8(day(1, MON), day(2, FRI))}`],
  ],
  [
    'a week day is taken out',
    (opened) => from(day(1, MON), opened, { weekDays: [MON, TUE, WED, THU] }),
    [`eve: ${at8(day(1, MON), day(4, THU))}`],
  ],
  [
    'it changes from a later day on',
    (opened) => from(day(2, MON), opened, { weekDays: [MON, TUE], address: 'Main St' }),
    [`eve: ${at8(day(2, MON), day(4, TUE))}`],
  ],
  [
    'it stands for one more week',
    (opened) => from(day(2, MON), opened, weekOf(1)),
    [`eve: ${at8(day(2, MON), day(2, FRI))}`],
  ],
  [
    'somebody else takes over',
    (opened) => from(day(3, MON), opened, { employeeIds: ['ben'] }),
    [
      `ben: ${at8(day(3, MON), day(4, FRI))}`,
      `eve: You no longer work 10 of your shifts from ${at8(day(3, MON), day(4, FRI))}`,
    ],
  ],
  [
    'a day in the middle is given away',
    (opened) => alone(day(2, WED), opened, { employeeIds: ['ben'] }),
    [`ben: ${at8(day(2, WED))}`, `eve: You no longer work ${at8(day(2, WED))}`],
  ],
  [
    'the last day is moved and given away',
    (opened) => alone(day(4, FRI), opened, { employeeIds: ['ben'] }, day(5, MON)),
    [`ben: ${at8(day(5, MON))}`, `eve: You no longer work ${at8(day(4, FRI))}`],
  ],
  ['a day is taken out', (opened) => dispatch(deleteMasterScheduleSingleDate(opened, day(4, FRI))), []],
  [
    'all is cancelled after a day was moved onto another one',
    async (opened) => {
      await alone(day(1, MON), opened, {}, day(1, TUE));
      expect(await news()).toEqual([`eve: ${at8(day(1, TUE))}`]);
      await dispatch(deleteSchedule((await getSchedule(pin, opened.id)) ?? opened));
    },
    [`eve: You no longer work 18 of your shifts from ${at8(day(1, WED), day(4, FRI))}`],
  ],
  [
    'what stands before a part that was changed twice is cancelled',
    async (opened) => {
      const partId = crypto.randomUUID();
      await from(day(3, MON), opened, { address: 'Main St' }, partId);
      await from(day(3, MON), (await getSchedule(pin, partId)) ?? opened, { address: 'Main St 2' });
      await news();
      await dispatch(deleteSchedule((await getSchedule(pin, opened.id)) ?? opened));
    },
    [`eve: You no longer work 10 of your shifts from ${at8(day(1, MON), day(2, FRI))}`],
  ],
])('people who are in a series are told when %s', async (_, edit, told) => {
  const id = crypto.randomUUID();
  await dispatch(addSchedule({ ...series, id }));
  expect(await news()).toEqual([`eve: ${at8(day(1, MON), day(4, FRI))}`]);
  await edit((await getSchedule(pin, id)) ?? series);
  expect(await news()).toEqual(told);
});
