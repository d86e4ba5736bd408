import type { Schedule } from '@/domain/records/schedule';
import { comparePlans } from '@/domain/schedules/shiftNews';
import { describeNews } from './shiftTexts';

const march = (day: number) => `2027-03-${String(day).padStart(2, '0')}`;
const [MON, WED, FRI] = [1, 3, 5] as const;

/** Three weeks from Monday the 1st on. */
const series: Schedule = {
  id: 's',
  startDate: march(1),
  endDate: march(19),
  weekDays: [MON, WED, FRI],
  repeating: true,
  startTime: 'Mon Mar 01 2027 08:00:00 GMT-0500',
  startHourMin: 8,
  jobId: '',
  address: '',
  employeeIds: ['eve', 'ben'],
};
const onlyOn = (day: number, weekDay: number) => ({ startDate: march(day), endDate: march(day), weekDays: [weekDay] });
const sweep = { id: 'sweep', text: 'Sweep' };
const cut = { ...series, endDate: march(12) };

/** On these days it begins at six, and Ben is off on all but the first. */
const six = { startTime: 'Mon Mar 01 2027 06:00:00 GMT-0500', startHourMin: 6, address: '' };
const early = {
  [march(3)]: six,
  ...Object.fromEntries([5, 8, 12].map((day) => [march(day), { ...six, employeeIds: ['eve'] }])),
};

const away = {
  startTime: series.startTime,
  startHourMin: 8,
  address: 'Elm Park Elementary School, gym roof, Portland',
};
const far = { [march(3)]: away, [march(5)]: away };

const evening: Schedule = {
  ...series,
  id: 'evening',
  address: 'Main St',
  startTime: 'Mon Mar 01 2027 17:00:00 GMT-0500',
  startHourMin: 17,
  endTime: 'Mon Mar 01 2027 21:00:00 GMT-0500',
};

const nights: Schedule = {
  ...series,
  startDate: march(31),
  endDate: '2027-04-01',
  weekDays: [WED, WED + 1],
  startTime: 'Wed Mar 31 2027 22:45:00 GMT-0500',
  endTime: 'Thu Apr 01 2027 07:15:00 GMT-0500',
};

type Plans = Parameters<typeof comparePlans>[0] & { beside: readonly Schedule[] };

test.each<[string, Partial<Plans>, eve: string | undefined, ben?: string]>([
  [
    'a change on some days only',
    { after: [{ ...series, changes: { [march(3)]: { address: 'Main St' }, [march(5)]: { employeeIds: ['ben'] } } }] },
    'Mar 3, 2027 at 8:00 AM, Main St\nYou no longer work Mar 5, 2027 at 8:00 AM',
    'Mar 3, 2027 at 8:00 AM, Main St',
  ],
  [
    'what has begun before today',
    { since: march(15), after: [{ ...series, employeeIds: ['ben'] }] },
    'You no longer work 3 of your shifts from Mar 15, 2027 to Mar 19, 2027 (Mon, Wed, Fri) at 8:00 AM',
  ],
  [
    'more gaps than a notice has room for',
    {
      before: [{ ...series, deletedDates: [3, 5, 8, 12].map(march) }],
      after: [{ ...series, deletedDates: [3, 5, 8, 12].map(march), address: 'Main St' }],
    },
    '5 shifts from Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri) at 8:00 AM, Main St',
    '5 shifts from Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri) at 8:00 AM, Main St',
  ],
  [
    'more days at another time than a notice has room for, where one of them is off on most of these',
    {
      before: [{ ...series, changes: early }],
      after: [{ ...series, address: 'Main St', changes: early }],
    },
    '5 shifts from Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri, 4 days differ) at 8:00 AM, Main St',
    '5 shifts from Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri, Mar 3: 6:00 AM) at 8:00 AM, Main St',
  ],
  [
    'days at places whose names would push out the new time',
    {
      before: [{ ...series, changes: far }],
      after: [{ ...series, ...six, changes: far }],
    },
    'Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri, Mar 3: 8:00 AM elsewhere, Mar 5: 8:00 AM elsewhere) at 6:00 AM',
    'Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri, Mar 3: 8:00 AM elsewhere, Mar 5: 8:00 AM elsewhere) at 6:00 AM',
  ],
  [
    'shifts that go, but for some',
    {
      after: [
        {
          ...series,
          employeeIds: ['ben'],
          changes: Object.fromEntries([3, 5, 8, 10].map((day) => [march(day), { employeeIds: ['eve', 'ben'] }])),
        },
      ],
    },
    'You no longer work 5 of your shifts from Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri, still 4 of these days) at 8:00 AM',
  ],
  [
    'a day on which one of them works elsewhere, and twice',
    {
      before: [{ ...series, deletedDates: [march(10)] }],
      after: [{ ...series, deletedDates: [march(10)], address: 'Main St' }],
      beside: [
        { ...series, ...onlyOn(10, WED), id: 'early', address: 'Oak Ave', employeeIds: ['ben'] },
        { ...evening, ...onlyOn(10, WED), employeeIds: ['ben'] },
      ],
    },
    'Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri, not Mar 10) at 8:00 AM, Main St',
    'Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri, Mar 10: 8:00 AM, Oak Ave and 5:00 PM - 9:00 PM) at 8:00 AM, Main St',
  ],
  [
    'shifts that go, where one of them keeps those of the evening, and the other a single one',
    {
      before: [{ ...series, deletedDates: [march(10)] }],
      after: [],
      beside: [
        { ...evening, employeeIds: ['eve'] },
        { ...evening, ...onlyOn(10, WED), employeeIds: ['ben'] },
      ],
    },
    'You no longer work 8 of your shifts from Mar 1, 2027 to Mar 19, 2027 (Mon, Wed, Fri) at 8:00 AM',
    'You no longer work 8 of your shifts from Mar 1, 2027 to Mar 19, 2027 ' +
      '(Mon, Wed, Fri, still Mar 10: 5:00 PM - 9:00 PM) at 8:00 AM',
  ],
  [
    'two nights, which could be a single one',
    { before: [], after: [nights] },
    '2 shifts from Mar 31, 2027 to Apr 1, 2027, 10:45 PM - 7:15 AM',
    '2 shifts from Mar 31, 2027 to Apr 1, 2027, 10:45 PM - 7:15 AM',
  ],
  [
    'a task that goes from one to the other',
    {
      before: [{ ...cut, ...onlyOn(1, MON), instructions: [{ ...sweep, assignedEmployees: ['eve'] }] }],
      after: [{ ...cut, ...onlyOn(1, MON), instructions: [{ ...sweep, assignedEmployees: ['ben'], isMarked: true }] }],
    },
    'Tasks changed: Mar 1, 2027 at 8:00 AM',
    'Tasks changed: Mar 1, 2027 at 8:00 AM',
  ],
  [
    'a part that was given away in the meantime, as far as it has',
    {
      after: [cut],
      beside: [{ ...series, id: 'part', startDate: march(15), address: 'Main St', employeeIds: ['ben', 'cy'] }],
    },
    'You no longer work 3 of your shifts from Mar 15, 2027 to Mar 19, 2027 (Mon, Wed, Fri) at 8:00 AM',
    'Mar 15, 2027 to Mar 19, 2027 (Mon, Wed, Fri) at 8:00 AM, Main St',
  ],
])('people read of %s', (_, { beside = [], ...plans }, eve, ben) => {
  const { people, newsBeside } = comparePlans({ before: [series], after: [series], since: march(1), ...plans });
  const newsOf = newsBeside(beside);
  const told = people.map((uid) => [uid, describeNews(newsOf(uid), new Map())?.body]);
  expect(Object.fromEntries(told)).toEqual({ eve, ben });
});
