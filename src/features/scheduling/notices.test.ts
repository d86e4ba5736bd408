import { addDays, dayjs, dayOf, toDay, toLongTimeText, weekdayOf } from '@/domain/dates/dates';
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

// Ann plans for Eve and Ben. Cy is new.
const server = await startTestServer();
afterAll(server.stop);
setServer(server);
const { database, firestore } = await import('../../../backend/functions/shared/firebase');

const { dispatch, getState } = createStore();
const { pin } = await enterOwnCompany({ dispatch, getState });
const people = ['eve', 'ben', 'cy'].map((id) => [id, { id, name: id }]);
await database.ref(`CompaniesUsers/${pin}`).update(Object.fromEntries(people));
await database.ref(`Jobs/${pin}/roof`).set({ id: 'roof', name: 'Roof' });

/** The days of four weeks that are still to come, from their first Monday on. */
const monday = addDays(toDay(), 8 - weekdayOf(toDay()));
const day = (week: number, weekDay: number) => addDays(monday, 7 * (week - 1) + weekDay - 1);
const [MON, TUE, WED, THU, FRI] = [1, 2, 3, 4, 5] as const;
const tasks = [{ id: 'sweep', text: 'Sweep' }];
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
  employeeIds: ['eve', 'ben'],
  instructions: tasks,
};
const late = { startTime: 'Mon Mar 04 2024 09:30:00 GMT-0500', startHourMin: 9.5 };

const seen = new Set<string>();
/** What each person has been told since the last time. */
async function news(): Promise<string[]> {
  await server.idle();
  const { docs } = await firestore.collection('Notifications').where('company', '==', pin).get();
  const fresh = docs.filter(({ id }) => !seen.has(id));
  for (const { id } of fresh) seen.add(id);
  return fresh
    .map((notice) => `${notice.get('userIds').join(', ')}: ${notice.get('title')}. ${notice.get('body')}`)
    .toSorted();
}
const on = (...days: string[]) => days.map((date) => dayjs(date).format('ll')).join(' to ');
const short = (date: string) => dayjs(date).format('MMM D');

const from = (start: string, opened: Schedule, changes: Partial<Schedule>, newId: string = crypto.randomUUID()) =>
  dispatch(editMasterSchedule(opened, { ...opened, ...changes }, start, newId));
const alone = (date: string, opened: Schedule, changes: Partial<Schedule>, target = date) => {
  const days = { startDate: target, endDate: target, weekDays: [weekdayOf(target)], repeating: false };
  const own = { ...opened, ...days, deletedDates: null, changes: null, ...changes, id: crypto.randomUUID() };
  return dispatch(editMasterScheduleSingleDate(own, opened, date));
};
const weekOf = (week: number) => ({ startDate: day(week, MON), endDate: day(week, FRI), repeating: false });
const stored = async (id: string) => (await getSchedule(pin, id)) ?? series;

const BOTH = 'eve, ben: Schedule changed.';
const WORK_DAYS = '(Mon to Fri)';
const gone = (count: number, ...days: string[]) => `You no longer work ${count} of your shifts from ${on(...days)}`;

test.each<[string, (opened: Schedule) => Promise<unknown>, told: string[]]>([
  [
    'it ends earlier',
    (opened) => from(day(1, MON), opened, { endDate: day(2, FRI) }),
    [`${BOTH} ${gone(10, day(3, MON), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`],
  ],
  [
    'a week day is taken out',
    (opened) => from(day(1, MON), opened, { weekDays: [MON, TUE, WED, THU] }),
    [`${BOTH} ${gone(4, day(1, FRI), day(4, FRI))} (Fri) at 8:00 AM`],
  ],
  [
    'it changes from a later day on',
    (opened) => from(day(2, MON), opened, { weekDays: [MON, TUE], address: 'Main St' }),
    [
      `${BOTH} ${on(day(2, MON), day(4, TUE))} (Mon, Tue) at 8:00 AM, Main St\n` +
        `${gone(9, day(2, WED), day(4, FRI))} (Wed to Fri) at 8:00 AM`,
    ],
  ],
  [
    'it stands for one more week',
    (opened) => from(day(2, MON), opened, weekOf(1)),
    [`${BOTH} ${gone(10, day(3, MON), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`],
  ],
  [
    'it goes on for longer',
    (opened) => from(day(1, MON), opened, { endDate: day(5, FRI) }),
    [`eve, ben: New schedule. 5 shifts from ${on(day(5, MON), day(5, FRI))} at 8:00 AM`],
  ],
  [
    'it begins at another time',
    (opened) => from(day(1, MON), opened, late),
    [`${BOTH} ${on(day(1, MON), day(4, FRI))} ${WORK_DAYS} at 9:30 AM`],
  ],
  [
    'it ends at another time',
    (opened) => from(day(4, MON), opened, { endTime: 'Mon Mar 04 2024 16:00:00 GMT-0500', endHourMin: 16 }),
    [`${BOTH} 5 shifts from ${on(day(4, MON), day(4, FRI))}, 8:00 AM - 4:00 PM`],
  ],
  [
    'it moves to a job',
    (opened) => from(day(4, MON), opened, { jobId: 'roof', address: '5 Oak Ave' }),
    [`${BOTH} 5 shifts from ${on(day(4, MON), day(4, FRI))} at 8:00 AM, Roof, 5 Oak Ave`],
  ],
  [
    'one of them gets a task',
    (opened) =>
      from(day(4, MON), opened, { instructions: [...tasks, { id: 'lock', text: 'Lock', assignedEmployees: ['ben'] }] }),
    [`ben: Schedule changed. Tasks changed: 5 shifts from ${on(day(4, MON), day(4, FRI))} at 8:00 AM`],
  ],
  [
    'somebody joins',
    (opened) => from(day(1, MON), opened, { employeeIds: ['eve', 'ben', 'cy'] }),
    [`cy: New schedule. ${on(day(1, MON), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`],
  ],
  [
    'somebody else takes over from one of them',
    (opened) => from(day(3, MON), opened, { employeeIds: ['ben', 'cy'] }),
    [
      `cy: New schedule. ${on(day(3, MON), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`,
      `eve: Schedule changed. ${gone(10, day(3, MON), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`,
    ],
  ],
  [
    'a day in the middle is given away, and then the rest begins later',
    async (opened) => {
      await alone(day(2, WED), opened, { employeeIds: ['ben', 'cy'] });
      expect(await news()).toEqual([
        `cy: New schedule. ${on(day(2, WED))} at 8:00 AM`,
        `eve: Schedule changed. You no longer work ${on(day(2, WED))} at 8:00 AM`,
      ]);
      await from(day(1, MON), await stored(opened.id), late);
    },
    [
      `ben: Schedule changed. ${on(day(1, MON), day(4, FRI))} (Mon to Fri, ${short(day(2, WED))}: 8:00 AM) at 9:30 AM`,
      `eve: Schedule changed. ${on(day(1, MON), day(4, FRI))} (Mon to Fri, not ${short(day(2, WED))}) at 9:30 AM`,
    ],
  ],
  [
    'the last day is moved and given away',
    (opened) => alone(day(4, FRI), opened, { employeeIds: ['ben'] }, day(5, MON)),
    [
      `ben: Schedule changed. ${on(day(5, MON))} at 8:00 AM\nYou no longer work ${on(day(4, FRI))} at 8:00 AM`,
      `eve: Schedule changed. You no longer work ${on(day(4, FRI))} at 8:00 AM`,
    ],
  ],
  [
    'another schedule takes the place of its only day',
    async (opened) => {
      await from(day(1, MON), opened, { endDate: day(1, MON) });
      await news();
      await alone(day(1, MON), await stored(opened.id), { employeeIds: ['eve', 'ben', 'cy'] });
    },
    [`cy: New schedule. ${on(day(1, MON))} at 8:00 AM`],
  ],
  [
    'a day is taken out',
    (opened) => dispatch(deleteMasterScheduleSingleDate(opened, day(4, FRI))),
    [`${BOTH} You no longer work ${on(day(4, FRI))} at 8:00 AM`],
  ],
  [
    'all is cancelled',
    (opened) => dispatch(deleteSchedule(opened)),
    [`${BOTH} ${gone(20, day(1, MON), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`],
  ],
  [
    'all is cancelled after a day was moved onto another one',
    async (opened) => {
      await alone(day(1, MON), opened, {}, day(1, TUE));
      expect(await news()).toEqual([`${BOTH} You no longer work ${on(day(1, MON))} at 8:00 AM`]);
      await dispatch(deleteSchedule(await stored(opened.id)));
    },
    [`${BOTH} ${gone(18, day(1, WED), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`],
  ],
  [
    'all is cancelled after a day was moved to a later hour of another one',
    async (opened) => {
      await alone(day(1, MON), opened, late, day(1, TUE));
      expect(await news()).toEqual([
        `${BOTH} ${on(day(1, TUE))} at 9:30 AM\nYou no longer work ${on(day(1, MON))} at 8:00 AM\n` +
          `${on(day(1, TUE))} at 8:00 AM`,
      ]);
      await dispatch(deleteSchedule(await stored(opened.id)));
    },
    [`${BOTH} ${gone(19, day(1, TUE), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`],
  ],
  [
    'it ends before a day that was changed',
    async (opened) => {
      await alone(day(3, WED), opened, { address: 'Main St' });
      await news();
      await from(day(1, MON), await stored(opened.id), { endDate: day(2, FRI) });
    },
    [`${BOTH} ${gone(9, day(3, MON), day(4, FRI))} (Mon to Fri, still ${short(day(3, WED))}: 8:00 AM) at 8:00 AM`],
  ],
  [
    'it goes on for longer and has another week day',
    async (opened) => {
      await from(day(1, MON), opened, { endDate: day(2, MON), weekDays: [MON] });
      await news();
      await from(day(1, MON), await stored(opened.id), { endDate: day(3, FRI), weekDays: [MON, FRI] });
    },
    [`eve, ben: New schedule. ${on(day(1, FRI), day(3, FRI))} (Mon, Fri) at 8:00 AM`],
  ],
  [
    'one of them has got another shift at that time before',
    async (opened) => {
      const days = { startDate: day(2, WED), endDate: day(2, WED), weekDays: [WED], repeating: false };
      await dispatch(addSchedule({ ...opened, ...days, id: crypto.randomUUID(), employeeIds: ['eve'], jobId: 'roof' }));
      expect(await news()).toEqual([`eve: New schedule. ${on(day(2, WED))} at 8:00 AM, Roof`]);
      await dispatch(deleteMasterScheduleSingleDate(opened, day(2, WED)));
    },
    [
      `ben: Schedule changed. You no longer work ${on(day(2, WED))} at 8:00 AM`,
      `eve: Schedule changed. ${on(day(2, WED))} at 8:00 AM, Roof`,
    ],
  ],
  [
    'what stands before a part that was changed twice is cancelled',
    async (opened) => {
      const partId = crypto.randomUUID();
      await from(day(3, MON), opened, { address: 'Main St' }, partId);
      await from(day(3, MON), await stored(partId), { address: 'Main St 2' });
      await news();
      await dispatch(deleteSchedule(await stored(opened.id)));
    },
    [`${BOTH} ${gone(10, day(1, MON), day(2, FRI))} ${WORK_DAYS} at 8:00 AM`],
  ],
])('people who are in a series are told what it means for them when %s', async (_, edit, told) => {
  // They have no other plans.
  await database.ref(`Schedules/${pin}`).remove();
  await news();
  const id = crypto.randomUUID();
  await dispatch(addSchedule({ ...series, id }));
  expect(await news()).toEqual([`eve, ben: New schedule. ${on(day(1, MON), day(4, FRI))} ${WORK_DAYS} at 8:00 AM`]);
  await edit(await stored(id));
  expect(await news()).toEqual(told);
});

/** Where it is past one at night now. */
const offset = (((37 - new Date().getUTCHours()) % 24) - 12) * 60;
const lastNight = addDays(dayOf({ ms: Date.now(), offset }), -1);
const at = (hour: number) => toLongTimeText({ ms: Date.UTC(2024, 2, 4, hour) - offset * 60_000, offset });
const night = { startTime: at(22), startHourMin: 22, endTime: at(6), endHourMin: 6 };
const NIGHT = `${on(lastNight)}, 10:00 PM`;

test.each<[string, Partial<Schedule>, edited: Partial<Schedule> | null, told: string[]]>([
  ['somebody joins', night, { employeeIds: ['eve', 'ben', 'cy'] }, [`cy: New schedule. ${NIGHT} - 6:00 AM`]],
  ['it is over sooner', night, { endTime: at(0), endHourMin: 0 }, [`${BOTH} ${NIGHT} - 12:00 AM`]],
  ['it is cancelled', night, null, [`${BOTH} You no longer work ${on(lastNight)} at 10:00 PM`]],
  [
    'it has no end',
    { ...night, endTime: null, endHourMin: null },
    { jobId: 'roof' },
    [`${BOTH} ${on(lastNight)} at 10:00 PM, Roof`],
  ],
  ['it was over by one', { ...night, endTime: at(1), endHourMin: 1 }, { jobId: 'roof' }, []],
])('whoever works at night is told after midnight when %s', async (_, times, edited, told) => {
  await database.ref(`Schedules/${pin}`).remove();
  const days = { startDate: lastNight, endDate: lastNight, weekDays: [weekdayOf(lastNight)], repeating: false };
  const id = crypto.randomUUID();
  await dispatch(addSchedule({ ...series, ...days, ...times, id }));
  await news();
  const opened = await stored(id);
  await (edited ? from(lastNight, opened, edited) : dispatch(deleteSchedule(opened)));
  expect(await news()).toEqual(told);
});
